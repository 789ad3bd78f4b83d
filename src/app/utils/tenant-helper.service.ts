import { Injectable } from '@angular/core';
import { BehaviorSubject, type Observable, Subject } from 'rxjs';

import type { Tenant, TenantBootstrap, TenantPolicy } from '../entity';

/** The tenant and its policies, set once at start-up. */
@Injectable({ providedIn: 'root' })
export class TenantHelperService {
  private tenantObj?: TenantBootstrap;
  private readonly tenant = new Subject<TenantBootstrap | undefined>();

  private policy: string[] | null = null;
  private readonly isPolicySubject = new BehaviorSubject<string[] | null>(null);
  /** The policy list; null before it is known. */
  readonly isPolicy: Observable<string[] | null> = this.isPolicySubject.asObservable();

  setTenant(tenant: TenantBootstrap): void {
    this.tenantObj = tenant;
    this.play();
  }

  /** The tenant comes right after the caller's turn, and again whenever anybody asks. */
  getTenant(): Observable<TenantBootstrap | undefined> {
    setTimeout(() => this.play());
    return this.tenant;
  }

  play(): void {
    this.tenant.next(this.tenantObj);
  }

  setPolicy(policy: string[]): void {
    this.clearUserRoles();
    this.policy = policy;
    this.isPolicySubject.next(policy);
  }

  /** Clears the policy list. */
  clearUserRoles(): void {
    this.policy = null;
    this.isPolicySubject.next(null);
  }

  getPolicy(): string[] | null {
    return this.policy;
  }
}

/** A policy list comes from outside: anything that isn't a list holds no key. */
export function holdsPolicy(policy: unknown, key: TenantPolicy): boolean {
  return Array.isArray(policy) && policy.includes(key);
}

/** Address of a file in the tenant's folder. */
export function tenantFile({ key }: Tenant, path: string): string {
  return `assets/tenant/${encodeURIComponent(key)}/${path}`;
}

/** The sign-in screen of this tenant. */
export function signInRoute(policy: unknown): string {
  return holdsPolicy(policy, 'QUILLAM_LOGIN') ? '/identity/school-login' : '/identity/login';
}
