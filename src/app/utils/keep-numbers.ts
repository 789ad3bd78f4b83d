import { DestroyRef, inject } from '@angular/core';

/** Number fields keep what their user wrote, and nothing else. */
export function keepNumbers(): void {
  const stop = new AbortController();
  const options = { capture: true, passive: true, signal: stop.signal };
  inject(DestroyRef).onDestroy(() => stop.abort());

  // The mouse wheel scrolls the page, and doesn't change the field that has the focus.
  const hold = ({ target }: Event) => {
    const field = document.activeElement;
    if (field !== target || !isNumberField(field) || field.readOnly) return;
    // For as long as the browser takes to decide what the wheel turns.
    field.readOnly = true;
    requestAnimationFrame(() => (field.readOnly = false));
  };
  window.addEventListener('wheel', hold, options);

  // A text that is no number, such as "1,5", browsers hand over as an empty one, which would erase
  // what is stored. Whoever listens at the field reads it as NaN instead, which no check lets pass.
  const name = ({ target }: Event) => {
    if (!isNumberField(target) || !target.validity.badInput) return;
    Object.defineProperty(target, 'value', { value: 'NaN', configurable: true });
  };
  const restore = ({ target }: Event) => target && Reflect.deleteProperty(target, 'value');
  window.addEventListener('input', name, options);
  window.addEventListener('input', restore, { signal: stop.signal });
}

const isNumberField = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement && target.type === 'number';
