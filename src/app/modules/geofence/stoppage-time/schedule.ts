import type { Id, StoppageMetaData, StoppageTimeRow } from '../../../entity';

export const SHIFTS = [
  'Morning',
  'Evening',
  'Gen. Day Shift',
  'Gen. Night Shift',
  'A Shift',
  'B Shift',
  'C Shift',
];

/** What holds for all stops of a route. */
export interface ShiftTimes {
  shift: string;
  from: string;
  to: string;
}

/** A stop as the screen holds it. What nobody touches goes back as it came. */
export interface StopTimes {
  stoppageName?: string;
  priorityId: Id;
  /** "HH:mm" */
  stoppageTime?: string | null;
  loadingReciept?: string;
  weight?: string | number | null;
  rate?: string | number | null;
  advanceGiven?: string;
}

export interface Schedule {
  routeId: Id;
  routeName?: string;
  header: ShiftTimes;
  stops: StopTimes[];
}

/** The last stop that says so tells the shift and its times. */
export function readSchedule(rows: readonly StoppageTimeRow[]): Schedule {
  const header: ShiftTimes = { shift: '', from: '', to: '' };
  const stops = rows.map((row): StopTimes => {
    const { priorityId, stoppageTime, metaData } = row;
    // Some gain a blank with every save of their route.
    const stoppageName = row.stoppageName?.trim();
    if (!metaData) return { stoppageName, priorityId, stoppageTime };
    const { shift, ...load } = metaData;
    Object.assign(header, { shift: shift ?? '', from: row.from ?? '', to: row.to ?? '' });
    return { stoppageName, priorityId, stoppageTime, ...load };
  });
  const { routeId, routeName } = rows[0];
  return { routeId, routeName, header, stops };
}

export function hasSameStops(one: Schedule, other: Schedule): boolean {
  const places = ({ stops }: Schedule) =>
    JSON.stringify(stops.map(({ stoppageName, priorityId }) => [stoppageName, priorityId]));
  return places(one) === places(other);
}

/** By their meaning: a cleared field may have held null, and a stored time may have seconds. */
export const isSame = (one: unknown, other: unknown) => meaningOf(one) === meaningOf(other);
const meaningOf = (value: unknown) => String(value ?? '').replace(/^(\d\d:\d\d):\d\d$/, '$1');

export function scheduleRows({
  routeId,
  header: { shift, from, to },
  stops,
}: Schedule): StoppageTimeRow[] {
  return stops.map((stop) => ({
    priorityId: stop.priorityId,
    routeId,
    stoppageTime: stop.stoppageTime,
    from,
    to,
    metaData: {
      loadingReciept: stop.loadingReciept ?? '',
      weight: String(stop.weight || ''),
      rate: String(stop.rate || ''),
      advanceGiven: stop.advanceGiven ?? '',
      shift,
    } satisfies StoppageMetaData,
  }));
}

/** As people write it, with blanks between the digits or without. */
export const amountOf = (value?: string | number | null) => String(value ?? '').replace(/\s/g, '');

/**
 * The title and text of what has to be mended first; none when all is well. Loads are checked where
 * they differ from the `shown` ones; there are none for a user who can't see them.
 */
export function findFault(
  { shift, from, to }: ShiftTimes,
  stops: readonly StopTimes[],
  shown?: readonly StopTimes[],
): { summary: string; detail: string } | undefined {
  if (!shift) return { summary: 'Please Select Shift: ', detail: 'Morning or Evening' };
  const field =
    (!isTime(from) && 'From') || (!isTime(to) && 'To') || stops.map(faultIn).find(Boolean);
  return field ? { summary: `Please Enter Valid ${field}`, detail: '' } : undefined;

  function faultIn({ stoppageTime, weight, rate }: StopTimes, i: number): string | undefined {
    if (stoppageTime === '00:00' || (stoppageTime && !isTime(stoppageTime)))
      return 'Stopping Times';
    if (!shown) return undefined;
    if (isNothing(weight) && !isSame(weight, shown[i].weight)) return 'Weights';
    return isNothing(rate) && !isSame(rate, shown[i].rate) ? 'Rates' : undefined;
  }
}

/** A stored one may have seconds. */
const isTime = (text: string) => /^([01]?\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/.test(text);

/** An amount that was given, and is none. */
function isNothing(value?: string | number | null): boolean {
  const amount = amountOf(value);
  return amount !== '' && !(/^[\d.]+$/.test(amount) && Number(amount) > 0);
}
