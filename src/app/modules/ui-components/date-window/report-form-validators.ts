import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';

import { serverNow, startOfDay } from '../../../utils';

/** How far a window may reach back from its last day, given as its earliest day. */
export type Reach = (to: Date) => Date;

export const thirtyDays: Reach = (to) => {
  const first = new Date(to);
  first.setDate(first.getDate() - 30);
  return first;
};

export const twoYears: Reach = (to) => {
  const first = new Date(to);
  first.setFullYear(first.getFullYear() - 2);
  // February has no 29th two years before a leap year.
  if (first.getMonth() !== to.getMonth()) first.setDate(0);
  return first;
};

/**
 * Checks for the two ends of a window of days, the controls `from` and `to` of a form. They compare
 * days, so `from` may be later than `to` on one day. Check `from` again whenever `to` changes.
 */
export const ReportFormValidators = {
  validateFromDate: within(thirtyDays),
  validateFromDateForTwoYears: within(twoYears),

  validateToDate: ({ value }: AbstractControl): ValidationErrors | null =>
    value && !(dayOf(value) > dayOf(serverNow())) ? null : { inValidToDate: true },
};

function within(reach: Reach): ValidatorFn {
  return ({ value, parent }) => {
    const to = parent?.get('to')?.value;
    if (value && to) {
      const last = new Date(to);
      if (dayOf(value) >= dayOf(reach(last)) && dayOf(value) <= dayOf(last)) return null;
    }
    return { inValidFromDate: true };
  };
}

/** Grows from day to day. */
const dayOf = (value: Date | number | string) => startOfDay(new Date(value)).getTime();
