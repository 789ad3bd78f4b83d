/**
 * Puts a text on the clipboard, also on pages that browsers don't call secure. Programs that take
 * `html` get that.
 */
export function copyText(text: string, html?: string): void {
  const fill = (event: ClipboardEvent) => {
    event.clipboardData?.setData('text/plain', text);
    if (html) event.clipboardData?.setData('text/html', html);
    event.preventDefault();
  };
  document.addEventListener('copy', fill);
  document.execCommand('copy');
  document.removeEventListener('copy', fill);
}
