/**
 * The slot of an act-as window, the whole number that its address begins with ("#/3/app/..."),
 * or null in any other window.
 */
export function windowSlot(): number | null {
  const slot = Number.parseInt(location.hash.split('/')[1] ?? '', 10);
  return Number.isNaN(slot) ? null : slot;
}
