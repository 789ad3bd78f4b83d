/** What a device told since it was installed. All reports read it here, so that they agree. */
import { clock, DAY } from './core/clock';
import { at, dayJourneys, fixes, stops } from './driving';
import { carrierOf, devices } from './fleet';
import type { Fix, Journey, Stop } from './world';

/** About as many positions as a chart can show. */
const TRACE_LENGTH = 10_000;

/** The journeys that began in the window, oldest first; midnight parts them. */
export function journeysOf(deviceId: number | null, from: number, to: number): Journey[] {
  const carrier = carrierOf(deviceId);
  return carrier ? dayJourneys(carrier.id, installed(deviceId, from), to, clock.now()) : [];
}

/** The stops that touch the window, oldest first. */
export function stopsOf(deviceId: number | null, from: number, to: number): Stop[] {
  const carrier = carrierOf(deviceId);
  return carrier ? stops(carrier.id, installed(deviceId, from), to, clock.now()) : [];
}

export function wasHeard(deviceId: number | null, from: number, to: number): boolean {
  const carrier = carrierOf(deviceId);
  const last = carrier && at(carrier.id, to);
  return !!last && last.time >= from && installed(deviceId, from) < to;
}

/** The way of a device, both ends of the window included. Of long windows only some positions. */
export function traceOf(deviceId: number, from: number, to: number): Fix[] {
  const carrier = carrierOf(deviceId);
  const since = installed(deviceId, from);
  const until = Math.min(to, clock.now());
  if (!carrier || since >= until) {
    return [];
  }
  const last = at(carrier.id, until);
  const trace =
    until - since > DAY
      ? Array.from({ length: TRACE_LENGTH }, (_, step) =>
          at(carrier.id, since + ((until - since) * step) / TRACE_LENGTH),
        )
      : fixes(carrier.id, since, until);
  return [...trace, last].filter(
    (fix, index, all): fix is Fix =>
      !!fix && fix.time >= since && fix.time !== all[index - 1]?.time,
  );
}

/** The beginning of a window, as far as the device was there. */
export function installed(deviceId: number | null, from: number): number {
  const { installationDate = 0, mountedAt = 0 } = devices.find(deviceId) ?? {};
  return Math.max(from, installationDate, mountedAt);
}
