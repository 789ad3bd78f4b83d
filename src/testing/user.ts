/*
 * Lets a test work a rendered component by the labels a person sees. Each action waits for the
 * fixture to settle, looks the element up, acts on it and waits again, so its effects can be
 * checked once it is awaited. A label that fits nothing rejects the promise.
 */
import type { ComponentFixture } from '@angular/core/testing';

const PRESSABLE = 'button, a, [role="button"], [role="tab"], [role="menuitem"]';

/** Clicks the button or link with this label, also in a dialog over the screen. */
export async function press(fixture: ComponentFixture<unknown>, label: string): Promise<void> {
  await fixture.whenStable();
  find(fixture, PRESSABLE, label).click();
  await fixture.whenStable();
}

/** Types a text into the field with this label, or picks this value of a plain select. */
export async function enter(
  fixture: ComponentFixture<unknown>,
  label: string,
  value: string,
): Promise<void> {
  await fixture.whenStable();
  const field = find(fixture, 'input, textarea, select', label) as HTMLInputElement;
  field.value = value;
  // Setting the value from a script fires no events, so listeners hear of it only through these.
  for (const event of ['input', 'change', 'blur']) {
    field.dispatchEvent(new Event(event, { bubbles: true }));
  }
  await fixture.whenStable();
}

function find(fixture: ComponentFixture<unknown>, kind: string, label: string): HTMLElement {
  const screen: HTMLElement = fixture.nativeElement;
  // The component's own elements come first, so they win over the same label elsewhere on the
  // page.
  const elements = [screen, screen.ownerDocument.body].flatMap((root) => [
    ...root.querySelectorAll<HTMLElement>(kind),
  ]);
  const match = elements.find((element) => labelsOf(element).includes(label));
  if (match) return match;
  const seen = new Set(elements.map((element) => labelsOf(element).find(Boolean)));
  throw new Error(`Nothing to use is called "${label}", only: ${[...seen].join(' | ')}`);
}

function labelsOf(element: HTMLElement): string[] {
  const labels = (element as HTMLInputElement).labels ?? [];
  const texts = [element, ...labels].map(({ textContent }) => textContent);
  const attributes = ['aria-label', 'title', 'placeholder'].map((name) =>
    element.getAttribute(name),
  );
  // Line breaks and indents in a template don't count: " Save\n  all " fits "Save all", but "Save"
  // alone does not.
  return [...texts, ...attributes].map((text) => (text ?? '').replace(/\s+/g, ' ').trim());
}
