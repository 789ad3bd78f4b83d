/*
 * Checks the validators of a date window, first one by one on fixed days, then as `dateWindow`
 * ties them together.
 */
import { FormControl, FormGroup } from '@angular/forms';

import { dateWindow } from './date-window.component';
import { ReportFormValidators, twoYears } from './report-form-validators';

const { validateFromDate, validateFromDateForTwoYears, validateToDate } = ReportFormValidators;

// Only days count: 30 days before 31 March is 1 March, so 23:59 on that day still fits. Two years
// before 29 February 2024 would roll over to 1 March 2022 and is set back to 28 February.
it.each([
  { check: validateFromDate, from: '2026-03-01T23:59', to: '2026-03-31T00:00', fits: true },
  { check: validateFromDate, from: '2026-02-28T23:59', to: '2026-03-31T00:00', fits: false },
  { check: validateFromDate, from: '2026-03-31T15:00', to: '2026-03-31T10:00', fits: true },
  { check: validateFromDate, from: '2026-04-01T00:00', to: '2026-03-31T23:59', fits: false },
  { check: validateFromDate, from: '2026-03-31T00:00', to: '', fits: false },
  {
    check: validateFromDateForTwoYears,
    from: '2022-02-28T00:00',
    to: '2024-02-29T09:00',
    fits: true,
  },
  {
    check: validateFromDateForTwoYears,
    from: '2022-02-27T23:00',
    to: '2024-02-29T09:00',
    fits: false,
  },
])('a window from $from to "$to" fits: $fits', ({ check, from, to, fits }) => {
  const date = (text: string) => new FormControl(text && new Date(text));
  // The check finds the other end through the parent, so both controls must be in a group.
  const form = new FormGroup({ from: date(from), to: date(to) });
  expect(check(form.controls.from)).toEqual(fits ? null : { inValidFromDate: true });
});

// With "to" two days back, "from" still holds yesterday and now lies after it. It turns invalid
// untouched, because `windowOf` checks it again at every change of "to".
it('begins with yesterday and today; a moved end checks both ends', () => {
  const form = new FormGroup({ ...dateWindow(twoYears) });
  expect(form.valid).toBe(true);
  const later = (days: number) => new Date(Date.now() + days * 86_400_000);
  form.controls.to.setValue(later(1));
  expect(form.controls.to.errors).toEqual({ inValidToDate: true });
  form.controls.to.setValue(later(-2));
  expect([form.controls.to.valid, form.controls.from.valid]).toEqual([true, false]);
  form.controls.to.setValue(null);
  expect([form.controls.to.valid, form.controls.from.valid]).toEqual([false, false]);
  expect(validateToDate(new FormControl(later(0)))).toBeNull();
});
