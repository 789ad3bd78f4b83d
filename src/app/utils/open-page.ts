/**
 * Opens an address from outside in a window of its own: only a page, and it can't reach back to this
 * one. Tells whether there was one to open.
 */
export function openPage(address: string | null | undefined): boolean {
  const link = Object.assign(document.createElement('a'), { href: address ?? '' });
  if (!address || !['http:', 'https:'].includes(link.protocol)) return false;
  const opened = window.open(address);
  if (opened) opened.opener = null;
  return true;
}
