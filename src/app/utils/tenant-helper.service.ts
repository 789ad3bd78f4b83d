import { Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

import type { Tenant, TenantBootstrap, TenantPolicy } from '../entity';
import { Held } from './held';

/** The tenant and its policies, set once at start-up. */
@Injectable({ providedIn: 'root' })
export class TenantHelperService {
  private readonly tenant = new Held<TenantBootstrap>();

  private policy: string[] | null = null;
  private readonly isPolicySubject = new BehaviorSubject<string[] | null>(null);
  /** The policy list; null before it is known. */
  readonly isPolicy: Observable<string[] | null> = this.isPolicySubject.asObservable();

  setTenant(tenant: TenantBootstrap): void {
    this.tenant.set(tenant);
  }

  /** A known tenant comes right after the caller's turn. */
  getTenant(): Observable<TenantBootstrap> {
    return this.tenant.values;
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
