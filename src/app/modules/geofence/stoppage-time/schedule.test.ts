/*
 * Pins down how stored rows become a schedule and go back as rows, and which fault is named first
 * when several could be. Loads get special care: odd ones that were stored pass, while the same
 * text typed anew is a fault.
 */
import type { StoppageTimeRow } from '../../../entity';
import { findFault, readSchedule, scheduleRows } from './schedule';

/**
 * Neither '12 500 kg' nor '0' would pass as typed amounts; they stand for stored text that has to
 * survive a save.
 */
const load = { loadingReciept: 'LR 7', weight: '12 500 kg', rate: '0', advanceGiven: '' };
const stored: StoppageTimeRow[] = [
  { priorityId: 4, routeId: 7, stoppageName: 'Alpha', stoppageTime: '07:10', from: '07:00', to: '08:00', metaData: { ...load, shift: 'Morning' } }, // prettier-ignore
  { priorityId: 9, routeId: 7, stoppageName: 'Beta', from: '01:00', to: '02:00', metaData: null },
];

it('sends back what nobody touched, and all stops with one shift', () => {
  const schedule = readSchedule(stored);
  const { header, stops } = schedule;
  // The second row has no metaData, so its 01:00 to 02:00 doesn't count and goes back as 07:00 to
  // 08:00.
  expect(header).toEqual({ shift: 'Morning', from: '07:00', to: '08:00' });
  stops[1].weight = '1500';
  // The number 0 is sent as empty text, whereas the stored text '0' of the first stop is kept.
  stops[1].rate = 0;
  const times = { routeId: 7, from: '07:00', to: '08:00' };
  expect(scheduleRows(schedule)).toEqual([
    { ...times, priorityId: 4, stoppageTime: '07:10', metaData: { ...load, shift: 'Morning' } },
    {
      ...times,
      priorityId: 9,
      metaData: {
        loadingReciept: '',
        weight: '1500',
        rate: '',
        advanceGiven: '',
        shift: 'Morning',
      },
    },
  ]);
});

/**
 * Ends before it begins, as a night shift does; the last case below shows that this is no fault.
 */
const header = { shift: 'A Shift', from: '22:00', to: '06:00' };
// Cases with two faults fix the order: shift, from, to, then the stops. ' 1 500 ' passes as 1500,
// so the rate is named there, and '1e3' fails for its letter.
it.each([
  [{ ...header, shift: '' }, {}, 'Please Select Shift: '],
  [{ ...header, from: '', to: '' }, {}, 'Please Enter Valid From'],
  [{ ...header, to: '' }, { stoppageTime: '00:00' }, 'Please Enter Valid To'],
  [header, { stoppageTime: '00:00', weight: 0 }, 'Please Enter Valid Stopping Times'],
  [{ ...header, from: '25:00' }, {}, 'Please Enter Valid From'],
  [header, { stoppageTime: 'noon' }, 'Please Enter Valid Stopping Times'],
  [header, { stoppageTime: '3:20 pm' }, 'Please Enter Valid Stopping Times'],
  [header, { weight: 0, rate: 0 }, 'Please Enter Valid Weights'],
  [header, { weight: '1,5' }, 'Please Enter Valid Weights'],
  [header, { weight: '1.5', rate: '-1' }, 'Please Enter Valid Rates'],
  [header, { weight: ' 1 500 ', rate: '1e3' }, 'Please Enter Valid Rates'],
  [header, { stoppageTime: '', weight: '', rate: null }, undefined],
])('finds in %o with %o: %s', (times, stop, summary) => {
  // The changed stop comes second, and its shown twin has no loads, so any load given in a case
  // counts as a change.
  const stops = [{ priorityId: 1 }, { priorityId: 2, ...stop }];
  expect(findFault(times, stops, [{ priorityId: 1 }, { priorityId: 2 }])?.summary).toBe(summary);
});

it('leaves loads alone that are not on show, or as they were stored', () => {
  // Both loads would be faults if they were checked: the first call has nothing to compare with,
  // the second finds them unchanged.
  const stops = [{ priorityId: 1, weight: '12 500 kg', rate: 0 }];
  expect(findFault(header, stops)).toBeUndefined();
  expect(findFault(header, stops, stops)).toBeUndefined();
});
