import { inject, Injectable } from '@angular/core';
import { type CanActivate, Router, type RouterStateSnapshot, type UrlTree } from '@angular/router';

import { CookieHelperService, SESSION_KEY, slotKey } from './cookie-helper.service';
import { windowSlot } from './window-slot';

/** The application's views need a session. The start-up leads everybody else to a sign-in screen. */
@Injectable({ providedIn: 'root' })
export class AppGuard implements CanActivate {
  private readonly store = inject(CookieHelperService);

  canActivate(): boolean {
    return this.store.fetch(SESSION_KEY) !== '';
  }
}

/** The sign-in and verification screens are for windows without a session. */
@Injectable({ providedIn: 'root' })
export class LoginGuard implements CanActivate {
  private readonly store = inject(CookieHelperService);
  private readonly router = inject(Router);

  canActivate(): boolean | UrlTree {
    return !this.store.fetch(SESSION_KEY) || this.router.parseUrl('/app/vehicles');
  }
}

/** The views of an act-as window need the token of its slot; else the user's own session shows. */
@Injectable({ providedIn: 'root' })
export class ActAsAuthorizerGuard implements CanActivate {
  private readonly store = inject(CookieHelperService);
  private readonly router = inject(Router);

  canActivate(_: unknown, { url }: RouterStateSnapshot): boolean | UrlTree {
    // The window may still have the address of the page before.
    const slot = windowSlot(url);
    const mayEnter = slot !== null && this.store.fetch(slotKey(slot)) !== '';
    return mayEnter || this.router.parseUrl('/app/dashboard');
  }
}
