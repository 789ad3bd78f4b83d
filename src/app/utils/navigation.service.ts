/*
 * Holds one changeable flag, false at first, in a root-provided service.
 */
import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class NavigationService {
  IS_SIDE_NAV_VISIBLE = false;
}
