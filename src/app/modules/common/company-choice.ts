import { type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { AbstractControl, FormControl } from '@angular/forms';

import type { Company, UserRegistration } from '../../entity';
import { UserManagementService } from '../backend/services';
import { type Latest, latest } from '../ui-components';

/** Stands last among the companies: a new one, which the user names. */
const OTHER: Company = { companyId: -1, companyName: 'Other', startDate: 0, endDate: 0 };

export interface CompanyChoice {
  /** The known ones, and "Other", which can be chosen also when they could not be read. */
  readonly companies: Pick<Latest<void, Company[]>, 'state' | 'value' | 'retry'>;
  /** The company is not among them, so its name is asked for. */
  readonly isNew: Signal<boolean>;
  /** What a registration says of the company. */
  chosen(): UserRegistration['applicationData']['company'];
}

/** To which company a new user belongs: one of the known ones, or a new one. */
export function companyChoice(
  companyId: FormControl<string>,
  companyName: FormControl<string>,
): CompanyChoice {
  const client = inject(UserManagementService);
  const request = latest(() => client.getMyCompanies());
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
    chosen: () => (isNew() ? { companyName: companyName.value } : { companyId: companyId.value }),
  };
}
