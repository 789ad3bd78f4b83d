import { Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

import type { RoleKey } from '../entity';

/** What the signed-in user may do: the role keys of the user's group. */
@Injectable({ providedIn: 'root' })
export class UserService {
  private data: RoleKey[] | null = null;
  private token = '';
  private readonly isAuthenticatedSubject = new BehaviorSubject<RoleKey[] | null>(null);
  /** The role list; null before it is known and between two lists. */
  readonly isAuthenticated: Observable<RoleKey[] | null> =
    this.isAuthenticatedSubject.asObservable();

  /** Another session begins: what the last one might do says nothing about it. */
  beginSession(token: string): void {
    if (token !== this.token) this.clearUserRoles();
    this.token = token;
  }

  setUserRoles(roles: RoleKey[]): void {
    this.clearUserRoles();
    this.data = roles;
    this.isAuthenticatedSubject.next(roles);
  }

  clearUserRoles(): void {
    this.data = null;
    this.isAuthenticatedSubject.next(null);
  }

  getRoles(): RoleKey[] | null {
    return this.data;
  }
}
