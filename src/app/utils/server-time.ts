import { Subject } from 'rxjs';

const ANSWER_WITHIN_MS = 5_000;

/** How far the server's clock is ahead of this machine's, which may be wrong by any time. */
let aheadMs = 0;
let isKnown = false;

/** How far this machine's clock is ahead of the page's own, which can't be set. */
const readLead = () => Date.now() - performance.now();
let leadMs = readLead();
/** What the machine may have slept since the server was heard: `aheadMs` leaves it out. */
let sleptMs = 0;

/** `serverNow()` has leapt: ages on show are to be reckoned anew. */
export const serverTimeCorrected = new Subject<void>();

/** What signs an address or judges an age reckons with this time, not with the machine's. */
export function serverNow(): number {
  noticeJump();
  return Date.now() + aheadMs;
}

/** Without it `serverNow()` is the machine's own time. */
export const knowsServerTime = () => isKnown;

/** Takes the `Date` of an answer. A clock that agrees with it stays as it is. */
export function learnServerTime(date: string, askedMs: number): void {
  const datedMs = Date.parse(date);
  if (Number.isNaN(datedMs)) return;
  noticeJump();
  isKnown = true;
  sleptMs = 0;
  // It has whole seconds, and was written at any moment since the question.
  const [least, most] = [datedMs - Date.now(), datedMs + 1000 - askedMs];
  // Rather too late than too early: no position comes from the future.
  if (aheadMs < least || aheadMs > most) correct(most);
}

/** Asks the page's own host, since a server elsewhere may keep the date of its answers to itself. */
export async function askServerTime(): Promise<void> {
  const askedMs = Date.now();
  const options: RequestInit = {
    method: 'HEAD',
    cache: 'no-store',
    signal: AbortSignal.timeout(ANSWER_WITHIN_MS),
  };
  const answer = await fetch(location.pathname, options).catch(() => undefined);
  const date = answer?.headers.get('date');
  // With an age it was kept on the way, and its date is an old one.
  if (date && !answer!.headers.has('age')) learnServerTime(date, askedMs);
}

/**
 * Once the two clocks differ by something else, this machine's was set, or the page's stood still
 * while the machine slept. The server knows which. Until it answers it counts as set, so that new
 * positions don't look old; without an answer, one that went forward tells of a sleep.
 */
function noticeJump(): void {
  const jumpMs = readLead() - leadMs;
  if (Math.abs(jumpMs) < 1000) return;
  leadMs += jumpMs;
  if (!isKnown) return;
  aheadMs -= jumpMs;
  sleptMs = Math.max(0, sleptMs + jumpMs);
  void askServerTime().then(() => {
    if (sleptMs) correct(aheadMs + sleptMs);
    sleptMs = 0;
  });
}

function correct(ms: number): void {
  aheadMs = ms;
  serverTimeCorrected.next();
}
