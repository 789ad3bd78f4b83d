import { maps } from '../platform';
import { Events } from '../embedded/events';
import type { GeoMap, Place } from '../types';

const PAUSE_MS = 180;
const SLOW_MS = 300;

/** The list opens under its box while there is as much room, else where there is more. */
const ENOUGH_PX = 240;
const HIGHEST_PX = 320;
const GAP_PX = 2;

interface Suggestion {
  id: string;
  text: string;
}

let count = 0;

/**
 * Place search in a text box. Event: `place_changed`; then `getPlace()` has the chosen place, or
 * the typed text alone after Enter without a choice.
 */
export class Autocomplete extends Events {
  private readonly list = document.createElement('ul');
  private map?: GeoMap;
  private place: Place = { name: '' };
  private options: Suggestion[] = [];
  private active = -1;
  /** Counts what was asked: only the newest answer counts. */
  private searches = 0;
  private choices = 0;
  private timer?: ReturnType<typeof setTimeout>;
  private choosing = false;

  constructor(private readonly input: HTMLInputElement) {
    super();
    this.list.id = `place-list-${++count}`;
    this.list.className = 'map-places';
    this.list.role = 'listbox';
    this.list.ariaLabel = 'Places';
    input.role = 'combobox';
    input.autocomplete = 'off';
    input.setAttribute('aria-autocomplete', 'list');
    input.setAttribute('aria-controls', this.list.id);
    input.ariaExpanded = 'false';
    input.addEventListener('input', () => this.typed());
    input.addEventListener('keydown', (event) => this.press(event));
    input.addEventListener('blur', () => this.close());
    // A press on the list leaves the focus in the box.
    this.list.addEventListener('pointerdown', (event) => event.preventDefault());
    this.list.addEventListener('mousedown', (event) => event.preventDefault());
  }

  /** Places near what the map shows come first. */
  bindTo(_bounds: 'bounds', map: GeoMap): void {
    this.map = map;
  }

  getPlace(): Place {
    return this.place;
  }

  private typed(): void {
    if (this.choosing) return;
    this.choices++;
    this.searches++;
    clearTimeout(this.timer);
    const text = this.input.value.trim();
    if (text) this.timer = setTimeout(() => this.search(text), PAUSE_MS);
    else this.close();
  }

  private async search(text: string): Promise<void> {
    const search = ++this.searches;
    const slow = setTimeout(() => search === this.searches && this.say('Searching…'), SLOW_MS);
    let found: Suggestion[] | undefined;
    try {
      found = await maps().places.suggest(text, this.map?.getBounds());
    } catch {
      // Told below.
    }
    clearTimeout(slow);
    if (search !== this.searches) return;
    if (!found) this.say('Place search is not available');
    else if (!found.length) this.say('No places found');
    else this.offer(found);
  }

  private offer(options: Suggestion[]): void {
    this.options = options;
    this.active = -1;
    this.open(
      options.map((option, i) => {
        const item = document.createElement('li');
        item.id = `${this.list.id}-${i}`;
        item.role = 'option';
        // What tells it apart, and where it is.
        const comma = `${option.text},`.indexOf(',');
        const name = document.createElement('b');
        name.textContent = option.text.slice(0, comma);
        item.append(name, option.text.slice(comma));
        item.addEventListener('click', () => void this.choose(option));
        return item;
      }),
    );
    this.mark(-1);
  }

  private say(text: string): void {
    const item = document.createElement('li');
    item.className = 'map-places-note';
    item.role = 'option';
    item.ariaDisabled = 'true';
    item.textContent = text;
    this.options = [];
    this.open([item]);
    this.mark(-1);
  }

  private press(event: KeyboardEvent): void {
    if (event.isComposing) return;
    const { key } = event;
    const isOpen = this.list.isConnected;
    if (key === 'Enter') {
      // The box may stand in a form.
      event.preventDefault();
      const option = this.options[this.active];
      if (isOpen && option) void this.choose(option);
      else this.settle({ name: this.input.value });
    } else if (key === 'Escape' && isOpen) {
      event.preventDefault();
      event.stopPropagation();
      this.close();
    } else if ((key === 'ArrowDown' || key === 'ArrowUp') && this.options.length) {
      event.preventDefault();
      // Before the first and after the last option stands the typed text.
      const places = this.options.length + 1;
      const step = key === 'ArrowDown' ? 1 : -1;
      this.mark(((this.active + 1 + step + places) % places) - 1);
    }
  }

  private mark(active: number): void {
    this.active = active;
    [...this.list.children].forEach((item, i) => (item.ariaSelected = String(i === active)));
    const item = this.list.children[active];
    if (item) this.input.setAttribute('aria-activedescendant', item.id);
    else this.input.removeAttribute('aria-activedescendant');
    item?.scrollIntoView({ block: 'nearest' });
  }

  private async choose({ id, text }: Suggestion): Promise<void> {
    this.close();
    this.choosing = true;
    this.input.value = text;
    // Forms follow what is typed, and this was as good as typed.
    this.input.dispatchEvent(new Event('input', { bubbles: true }));
    this.choosing = false;
    const choice = ++this.choices;
    // Without details the place is no more than its name, as after Enter.
    const details = await maps()
      .places.details(id)
      .catch(() => null);
    if (choice === this.choices) this.settle({ name: text, ...details });
  }

  private settle(place: Place): void {
    this.choices++;
    this.close();
    this.place = place;
    this.fire('place_changed');
  }

  private open(items: HTMLElement[]): void {
    this.list.replaceChildren(...items);
    if (this.list.isConnected) return;
    // Inside an open dialog the page behind it takes no clicks.
    (this.input.closest('dialog, .modal') ?? document.body).append(this.list);
    this.input.ariaExpanded = 'true';
    this.align();
    addEventListener('scroll', this.align, { capture: true, passive: true });
    addEventListener('resize', this.align);
  }

  private close(): void {
    this.searches++;
    clearTimeout(this.timer);
    this.options = [];
    this.list.remove();
    this.input.ariaExpanded = 'false';
    this.input.removeAttribute('aria-activedescendant');
    removeEventListener('scroll', this.align, { capture: true });
    removeEventListener('resize', this.align);
  }

  private readonly align = (): void => {
    if (!this.input.isConnected) return this.close();
    const { left, top, bottom, width } = this.input.getBoundingClientRect();
    // A phone's keyboard hides a part of the window.
    const { offsetTop, height } = visualViewport!;
    const [above, below] = [top - offsetTop, offsetTop + height - bottom];
    const isUnder = below >= ENOUGH_PX || below >= above;
    Object.assign(this.list.style, {
      left: `${left}px`,
      minWidth: `${width}px`,
      maxWidth: `min(440px, calc(100vw - ${left + 8}px))`,
      maxHeight: `${Math.min(HIGHEST_PX, (isUnder ? below : above) - 2 * GAP_PX)}px`,
      top: isUnder ? `${bottom + GAP_PX}px` : 'auto',
      bottom: isUnder ? 'auto' : `calc(100% - ${top - GAP_PX}px)`,
    });
  };
}
