import { DestroyRef, inject } from '@angular/core';

/** The mouse wheel scrolls the page, and doesn't change the number field that has the focus. */
export function keepNumbers(): void {
  const hold = ({ target }: Event) => {
    const field = document.activeElement;
    if (field !== target || !(field instanceof HTMLInputElement)) return;
    if (field.type !== 'number' || field.readOnly) return;
    // For as long as the browser takes to decide what the wheel turns.
    field.readOnly = true;
    requestAnimationFrame(() => (field.readOnly = false));
  };
  const options = { capture: true, passive: true };
  window.addEventListener('wheel', hold, options);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('wheel', hold, options));
}
