import { Injectable, inject } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';

import { ConfirmDialogService } from '../../modules/ui-components/confirm-dialog/confirm-dialog.service';
import { ApplicationLayoutService, NavigationChangeService } from '../../utils';

/** The view that is on show, as far as navigations concern it. */
export interface ShownView {
  loadSubUser(): void;
  loadState(): void;
}

/**
 * What every navigation does to the view on show, from the first view on. It exists once: views
 * come and go, and each navigation counts once.
 */
@Injectable({ providedIn: 'root' })
export class ViewNavigation {
  private readonly router = inject(Router);
  private readonly hooks = inject(NavigationChangeService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly layout = inject(ApplicationLayoutService);

  private shown: ShownView | null = null;
  /** The navigation that brought the view, which has already read its address. */
  private broughtBy?: number;

  constructor() {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.shown?.loadSubUser();
      if (event instanceof NavigationEnd) this.finish(event.id);
    });
  }

  show(view: ShownView): void {
    this.shown = view;
    this.broughtBy = this.router.currentNavigation()?.id;
    view.loadState();
  }

  forget(view: ShownView): void {
    if (this.shown === view) this.shown = null;
  }

  /** Resolves the view on show again, whichever that is by now. */
  reload(): void {
    this.shown?.loadState();
  }

  private finish(navigation: number): void {
    this.hooks.onNavigationEnd();
    this.dialogs.removeAll();
    this.layout.hideLeftFlap();
    if (navigation !== this.broughtBy) this.reload();
  }
}
