/**
 * Whether a form in there is being sent. Then only its own button to close takes it away, no Escape
 * and no press beside it: a refused form still holds all that was typed.
 */
export function isSending(area: Element | undefined): boolean {
  return !!area?.querySelector('form[inert]');
}
