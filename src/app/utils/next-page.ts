import { Subject } from 'rxjs';

/** Tells the page that another one takes its place. */
export const pageEnds = new Subject<void>();

/**
 * A page belongs to one session. Once that is over, or the address names another one, the page loads
 * anew, with this hash. What it shows and does ends at once: the next page may take long to come.
 */
export function startNextPage(hash = location.hash): void {
  pageEnds.next();
  // Who leaves meanwhile may find this page again, as it was.
  addEventListener('pageshow', () => location.reload());
  // An address that differs by its hash alone would load nothing.
  history.replaceState(null, '', location.href.split('#')[0] + hash);
  location.reload();
}
