import type { Schedule } from './schedule';
import { ShiftSheets } from './shift-sheets';

const stored = (shift: string, ...times: string[]): Schedule => ({
  routeId: 7,
  header: { shift, from: '07:00', to: '08:00' },
  stops: times.map((stoppageTime, i) => ({
    stoppageName: 'ABC'[i],
    priorityId: i + 1,
    stoppageTime,
  })),
});
const timesOf = ({ held }: ShiftSheets) => held.stops.map(({ stoppageTime }) => stoppageTime);

it('begins a shift with what stands there, until something is typed for it', () => {
  const morning = ShiftSheets.of(stored('Morning', '07:10', '07:20')).choose('Evening');
  const again = morning.choose('Morning');
  again.held.stops[0].stoppageTime = '17:10';
  const evening = again.choose('A Shift').choose('Evening');
  expect([timesOf(evening), evening.otherShift]).toEqual([['17:10', '07:20'], 'Morning']);
  const back = evening.choose('Morning');
  expect(back.otherShift).toBe('Evening');
  back.held.stops[0].stoppageTime = '07:15';
  expect(timesOf(back.choose('Evening'))).toEqual(['17:10', '07:20']);

  // By now the evening has times of its own.
  const now = back.read(stored('Evening', '17:11', '17:21')).choose('Evening');
  expect([timesOf(now), now.otherShift]).toEqual([['17:10', '17:21'], 'Morning']);
});

it('gives a new stop the time of the shift that was read alone, and what was taken back to a colleague', () => {
  let sheets = ShiftSheets.of(stored('Morning', '07:10', '07:20'));
  sheets.held.stops[0].stoppageTime = '07:11';
  sheets = sheets.read(stored('Morning', '07:12', '07:20'));
  expect(timesOf(sheets)).toEqual(['07:11', '07:20']);
  sheets.held.stops[0].stoppageTime = '07:10';
  sheets = sheets.read(stored('Evening', '17:10', '17:20', '17:30'));
  expect(timesOf(sheets)).toEqual(['07:12', '07:20', undefined]);
  expect(timesOf(sheets.choose('Evening'))).toEqual(['17:10', '17:20', '17:30']);
});

it('stores what was typed for a shift, though the one it began with has the same', () => {
  let sheets = ShiftSheets.of(stored('Morning', '07:10', '07:20')).choose('Evening');
  sheets.held.stops[0].stoppageTime = '17:11';
  sheets = sheets.read(stored('Evening', '17:10', '17:20'));
  sheets.held.stops[0].stoppageTime = '07:10';
  expect(timesOf(sheets.read(stored('Evening', '17:10', '17:20')))).toEqual(['07:10', '17:20']);
});
