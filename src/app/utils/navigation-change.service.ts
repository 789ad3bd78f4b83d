import { Injectable } from '@angular/core';

/** What the view framework does at the router's events, whatever view is shown. */
@Injectable({ providedIn: 'root' })
export class NavigationChangeService {
  onNavigationEnd(): void {
    window.scrollTo(0, 0);
  }
}
