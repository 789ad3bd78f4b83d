import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  ViewEncapsulation,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import {
  NgHeaderTemplateDirective,
  NgMultiLabelTemplateDirective,
  NgOptionTemplateDirective,
  NgSelectComponent,
} from '@ng-select/ng-select';

import { FormField, asPlainField } from '../form-field';
import type { Choice } from './choice';
import { dropGone } from './drop-gone';

/** More than these are drawn as they scroll into view. */
const DRAWN_AT_ONCE = 200;

interface Line extends Choice {
  /** The name of a group: never a choice, and found by what stands below it. */
  disabled?: boolean;
  findBy: string;
}

/**
 * A drop-down for many choices: typing finds those whose text holds what was typed. The control
 * holds the value of the choice, or null; with `multiple` it holds a list of values.
 */
@Component({
  selector: 'vk-search-select',
  imports: [
    FormsModule,
    NgHeaderTemplateDirective,
    NgMultiLabelTemplateDirective,
    NgOptionTemplateDirective,
    NgSelectComponent,
  ],
  providers: [asPlainField(() => SearchSelectComponent)],
  templateUrl: './search-select.component.html',
  styleUrl: './search-select.component.scss',
  // The control inside is another's: its parts can only be dressed from outside.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchSelectComponent extends FormField<unknown> {
  private readonly injector = inject(Injector);

  /** What goes from here goes from the control: a list that is asked for anew comes by `keptList()`. */
  readonly choices = input.required<readonly Choice[]>();
  readonly placeholder = input('Select');
  readonly multiple = input(false, { transform: booleanAttribute });

  protected readonly value = signal<unknown>(null);
  protected readonly lines = computed(() => linesOf(this.choices()));
  protected readonly isLong = computed(() => this.lines().length > DRAWN_AT_ONCE);
  private readonly select = viewChild.required(NgSelectComponent);

  constructor() {
    super();
    afterNextRender(() => findAtOnce(this.select().itemsList));
    dropGone(
      () => this.choices().map(({ value }) => value),
      () => [this.value()].flat(),
      (kept) => this.choose(this.multiple() ? kept : null),
    );
  }

  writeValue(value: unknown): void {
    this.value.set(this.multiple() && !Array.isArray(value) ? [] : value === '' ? null : value);
  }

  /** What was typed has found its choice: the next letter begins another name. */
  protected pick(value: unknown): void {
    this.choose(value);
    this.select().searchInput()!.nativeElement.select();
  }

  /** A click would put the next letter behind it instead. */
  protected forgetFound(select: NgSelectComponent): void {
    const input = select.searchInput()!.nativeElement;
    if (!input.value || input.selectionEnd! - input.selectionStart! < input.value.length) return;
    // At once: the next letter may come before the field is drawn anew.
    input.value = '';
    select.filter('');
  }

  private choose(value: unknown): void {
    this.value.set(value);
    this.emit(value);
  }

  /** While something is typed, "all" are the choices that it found. */
  protected chooseAll(isWanted: boolean, typed: string | null): void {
    const found = new Set(
      this.choices()
        .filter(({ label }) => label.toLowerCase().includes((typed ?? '').toLowerCase()))
        .map(({ value }) => value),
    );
    const others = (this.value() as unknown[]).filter((value) => typed && !found.has(value));
    this.pick(isWanted ? [...others, ...found] : others);
  }

  /** What was typed leaves another list, of which Enter takes the marked choice. */
  protected showMarked({ dropdownPanel, itemsList }: NgSelectComponent): void {
    // The panel measures its new lines after they are drawn.
    const show = () => dropdownPanel()?.scrollTo(itemsList.markedItem);
    afterNextRender(() => setTimeout(show), { injector: this.injector });
  }

  protected readonly holds = (typed: string, { findBy }: Line): boolean =>
    findBy.includes(typed.toLowerCase());
}

/**
 * By itself it looks through all lines for each value that is chosen: with 20,000 of them the page
 * stands still for seconds.
 */
function findAtOnce(list: NgSelectComponent['itemsList']): void {
  let lines: typeof list.items = [];
  let byValue = new Map<unknown, (typeof lines)[number]>();
  list.findItem = (value) => {
    if (lines !== list.items) {
      lines = list.items;
      byValue = new Map(lines.map((line) => [(line.value as Line).value, line]));
    }
    return byValue.get(value)!;
  };
}

function linesOf(choices: readonly Choice[]): Line[] {
  const groups = new Map<string, Line[]>();
  for (const choice of choices) {
    const lines = groups.get(choice.group ?? '') ?? [];
    lines.push({ ...choice, findBy: choice.label.toLowerCase() });
    groups.set(choice.group ?? '', lines);
  }
  return [...groups].flatMap(([group, lines]) => {
    if (!group) return lines;
    const findBy = lines.map((line) => line.findBy).join('\n');
    return [{ label: group, value: Symbol(group), disabled: true, findBy }, ...lines];
  });
}
