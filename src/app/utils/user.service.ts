import { Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, type Observable } from 'rxjs';

import type { RoleKey } from '../entity';

/** What the signed-in user may do: the role keys of the user's group. */
@Injectable({ providedIn: 'root' })
export class UserService {
  private token = '';
  private readonly isAuthenticatedSubject = new BehaviorSubject<RoleKey[] | null>(null);
  /** The role list; null before it is known and between two lists. */
  readonly isAuthenticated: Observable<RoleKey[] | null> =
    this.isAuthenticatedSubject.asObservable();
  /** The same as a signal. */
  readonly getRoles = toSignal(this.isAuthenticatedSubject, { requireSync: true });

  /** Another session begins: what the last one might do says nothing about it. */
  beginSession(token: string): void {
    if (token !== this.token) this.clearUserRoles();
    this.token = token;
  }

  setUserRoles(roles: RoleKey[]): void {
    this.clearUserRoles();
    this.isAuthenticatedSubject.next(roles);
  }

  clearUserRoles(): void {
    this.isAuthenticatedSubject.next(null);
  }
}
