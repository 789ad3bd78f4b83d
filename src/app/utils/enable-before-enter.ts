import { ApplicationRef, DestroyRef, inject } from '@angular/core';

/**
 * Enter sends a form only if its button is enabled, and a busy page may not have drawn that yet when
 * the key follows the last letter.
 */
export function enableBeforeEnter(): void {
  const application = inject(ApplicationRef);
  const draw = ({ key, target }: KeyboardEvent) => {
    const form = key === 'Enter' && target instanceof HTMLInputElement && target.form;
    if (form && form.querySelector('[type="submit"]:disabled')) application.tick();
  };
  window.addEventListener('keydown', draw, { capture: true });
  inject(DestroyRef).onDestroy(() =>
    window.removeEventListener('keydown', draw, { capture: true }),
  );
}
