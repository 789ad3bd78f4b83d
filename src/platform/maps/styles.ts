import kitCss from './kit/kit.css' with { loader: 'text' };
import css from './maps.css' with { loader: 'text' };

const added = new Set<string>();

/** Puts a stylesheet before the page's own ones, which may thus overrule it. */
export function addStyles(text: string): void {
  if (added.has(text)) return;
  added.add(text);
  const sheet = document.createElement('style');
  sheet.textContent = text;
  document.head.prepend(sheet);
}

/** The looks of our own controls, on whichever platform. */
export const addOwnStyles = () => addStyles(css + kitCss);
