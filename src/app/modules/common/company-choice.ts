import { type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { AbstractControl, FormControl } from '@angular/forms';
import { type Observable, catchError, defaultIfEmpty, map, of } from 'rxjs';

import type { Company, UserRegistration } from '../../entity';
import { UserManagementService } from '../backend/services';
import { type Latest, afterCommands, latest } from '../ui-components';

/** Stands last among the companies: a new one, which the user names. */
const OTHER: Company = { companyId: -1, companyName: 'Other', startDate: 0, endDate: 0 };

export interface CompanyChoice {
  /** The known ones, and "Other", which can be chosen also when they could not be read. */
  readonly companies: Pick<Latest<void, Company[]>, 'state' | 'value' | 'retry'>;
  /** The company is not among them, so its name is asked for. */
  readonly isNew: Signal<boolean>;
  /**
   * What a registration says of the company. A new name may be known by now: the last user's answer
   * was lost, or a colleague was faster.
   */
  chosen(): Observable<UserRegistration['applicationData']['company']>;
}

/** To which company a new user belongs: one of the known ones, or a new one. */
export function companyChoice(
  companyId: FormControl<string>,
  companyName: FormControl<string>,
): CompanyChoice {
  const client = inject(UserManagementService);
  const request = latest(() => client.getMyCompanies(), afterCommands);
  const isNew = signal(false);
  // What is switched off is neither checked nor sent.
  const follow = (id: string) => {
    isNew.set(Number(id) === OTHER.companyId);
    const change: keyof AbstractControl = isNew() ? 'enable' : 'disable';
    companyName[change]();
  };
  follow(companyId.value);
  companyId.valueChanges.pipe(takeUntilDestroyed()).subscribe(follow);
  request.ask();
  return {
    companies: {
      state: computed(() => (request.state() === 'empty' ? 'loaded' : request.state())),
      value: computed(() => [...(request.value() ?? []), OTHER]),
      retry: request.retry,
    },
    isNew,
    chosen: () => {
      if (!isNew()) return of({ companyId: companyId.value });
      const name = companyName.value;
      return client.getMyCompanies().pipe(
        // Without an answer the list on show counts.
        catchError(() => of(request.value() ?? [])),
        defaultIfEmpty([]),
        map((companies) => {
          const known = companies.find((company) => company.companyName === name);
          return known ? { companyId: `${known.companyId}` } : { companyName: name };
        }),
      );
    },
  };
}
