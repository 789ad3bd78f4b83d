/*
 * Walks through what happens to typed times when the user changes shifts, saves, discards or meets
 * a colleague's save. Each step returns new sheets, so the tests chain steps and branch off from
 * earlier results.
 */
import type { Schedule } from './schedule';
import { ShiftSheets } from './shift-sheets';

/**
 * The first and third stops share the name A. Two times give two distinct names, and a third time
 * makes A ambiguous.
 */
const stored = (shift: string, ...times: string[]): Schedule => ({
  routeId: 7,
  header: { shift, from: '07:00', to: '08:00' },
  stops: times.map((stoppageTime, i) => ({
    stoppageName: 'ABA'[i],
    priorityId: i + 1,
    stoppageTime,
  })),
});
/**
 * Shared by the tests, which is possible because no step changes it.
 */
const morning = ShiftSheets.of(stored('Morning', '07:10', '07:20'));
const type = (sheets: ShiftSheets, time: string, stop = 0) =>
  sheets.type(time, 'stoppageTime', stop);
const timesOf = ({ held }: ShiftSheets) => held.stops.map(({ stoppageTime }) => stoppageTime);

it('leaves what was typed with its shift, and says so once another one was chosen', () => {
  const typed = type(morning, '17:10');
  const evening = type(typed.choose('Evening'), '17:21', 1);
  expect([timesOf(evening), evening.otherShift]).toEqual([['17:10', '17:21'], 'Morning']);
  // Saving Evening leaves Morning's sheet as it was left, with 17:10 still typed over 07:10, so
  // coming back reports it as unsaved.
  const back = evening.saved().choose('Morning');
  expect([timesOf(back), typed.isUnsaved, back.isUnsaved]).toEqual([
    ['17:10', '07:20'],
    false,
    true,
  ]);
  const discarded = back.discard();
  expect([timesOf(discarded), discarded.isUnsaved]).toEqual([['07:10', '07:20'], false]);
  // Discarding and saving both clear the mark of having been left, so fresh typing isn't reported
  // until another shift is chosen.
  const again = [discarded, back.saved()].map((sheets) => type(sheets, '07:11').isUnsaved);
  expect(again).toEqual([false, false]);
});

it('keeps nothing of shifts that were only passed', () => {
  // Evening got only a copy of Morning's times and nothing typed, so its sheet is dropped, and A
  // Shift names Morning as its source.
  const passed = morning.choose('Evening').choose('A Shift');
  expect(passed.otherShift).toBe('Morning');
  const back = passed.choose('Morning');
  expect([back.otherShift, back.isOld]).toEqual([undefined, false]);
  expect(timesOf(type(back, '07:11').choose('Evening'))).toEqual(['07:11', '07:20']);
});

it('leaves to a colleague what was taken back, unless it was sent without an answer', () => {
  const typed = type(type(morning, '07:11'), '07:21', 1);
  const now = stored('Morning', '07:12', '07:22');
  // 07:10:00 means the same as the old 07:10, so the first stop counts as taken back and gets the
  // colleague's 07:12. The second keeps its typed 07:21.
  expect(timesOf(type(typed, '07:10:00').read(now))).toEqual(['07:12', '07:21']);
  // After sending, 07:11 may be stored, so typing 07:10 is a real change and wins over 07:12.
  expect(timesOf(type(typed.sent(), '07:10').read(now))).toEqual(['07:10', '07:21']);
  expect(timesOf(typed.sent().discard().read(now))).toEqual(['07:10', '07:20']);
});

it('doubts the times of a shift only once a colleague has saved another one', () => {
  const own = morning
    .choose('Evening')
    .saved()
    .read(stored('Evening', '07:10', '07:20'));
  expect(own.choose('Morning').isOld).toBe(false);
  // A Shift wasn't among those that may have been saved last, so Evening is no longer fresh. Its
  // times stay on the screen all the same.
  const now = type(own, '17:11').read(stored('A Shift', '09:10', '09:20'));
  expect([now.isOld, timesOf(now)]).toEqual([true, ['17:11', '07:20']]);
  expect([now.saved().isOld, timesOf(now.choose('A Shift'))]).toEqual([false, ['09:10', '09:20']]);
});

it('leaves times with their stops when others come, and gives the new ones none of another shift', () => {
  // Only B is still the first of one stop with its name. A was the first of one and is now the
  // first of two, so its times find no match.
  const typed = type(morning, '07:21', 1);
  const now = typed.read(stored('Evening', '17:10', '17:20', '17:30'));
  // Nobody knows which of the two stops of that name is the old one.
  expect(timesOf(now)).toEqual([undefined, '07:21', undefined]);
});

it('gives what was typed before any shift was chosen to the first one', () => {
  // The first shift takes over the sheet itself, not a copy of its values, so 07:11 still counts
  // as typed after Evening was saved.
  const first = type(ShiftSheets.of(stored('', '', '')), '07:11').choose('Morning');
  const evening = first.choose('Evening');
  expect(timesOf(type(evening, '17:11').choose('Morning'))).toEqual(['07:11', '']);
  const back = evening.saved().choose('Morning');
  expect([timesOf(back), back.isUnsaved]).toEqual([['07:11', ''], true]);
});
