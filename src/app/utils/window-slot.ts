/**
 * The slot of an act-as window, the whole number that its address begins with ("#/3/app/..."),
 * or null in any other window.
 */
export function windowSlot(address = location.hash): number | null {
  const slot = Number.parseInt(address.split('/')[1] ?? '', 10);
  return Number.isNaN(slot) ? null : slot;
}
