/** How far the server's clock is ahead of this machine's, which may be wrong by any time. */
let aheadMs = 0;
let isKnown = false;

/** What signs an address or judges an age reckons with this time, not with the machine's. */
export const serverNow = () => Date.now() + aheadMs;

/** Without it `serverNow()` is the machine's own time. */
export const knowsServerTime = () => isKnown;

/** Takes the `Date` of an answer. A clock that agrees with it stays as it is. */
export function learnServerTime(date: string, askedMs: number): void {
  const datedMs = Date.parse(date);
  if (Number.isNaN(datedMs)) return;
  isKnown = true;
  // It has whole seconds, and was written at any moment since the question.
  const [least, most] = [datedMs - Date.now(), datedMs + 1000 - askedMs];
  // Rather too late than too early: no position comes from the future.
  if (aheadMs < least || aheadMs > most) aheadMs = most;
}

/** Asks the page's own host, since a server elsewhere may keep the date of its answers to itself. */
export async function askServerTime(): Promise<void> {
  const askedMs = Date.now();
  const options: RequestInit = { method: 'HEAD', cache: 'no-store' };
  const answer = await fetch(location.pathname, options).catch(() => undefined);
  const date = answer?.headers.get('date');
  // With an age it was kept on the way, and its date is an old one.
  if (date && !answer!.headers.has('age')) learnServerTime(date, askedMs);
}
