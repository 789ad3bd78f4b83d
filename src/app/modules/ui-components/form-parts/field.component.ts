import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  contentChild,
  ElementRef,
  input,
  signal,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, NgControl } from '@angular/forms';
import { EMPTY, switchMap } from 'rxjs';

let count = 0;

/**
 * A field of a form: its label, the control that you put inside, and what is wrong with it.
 *
 *     <vk-field required label="Name" invalid="Please enter valid name">
 *       <input type="text" class="form-control" formControlName="name" />
 *     </vk-field>
 */
@Component({
  selector: 'vk-field',
  template: `
    <div class="label-line">
      <label class="form-label" [for]="for()">{{ label() }}</label>
      @if (isMissing()) {
        <span class="missing">*Required</span>
      }
    </div>
    <ng-content />
    <div aria-live="polite" [id]="for() + '-hints'">
      @for (hint of shownHints(); track hint) {
        <p class="field-hint"><i class="fa fa-warning" aria-hidden="true"></i> {{ hint }}</p>
      }
    </div>
  `,
  styleUrl: './field.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldComponent {
  readonly label = input.required<string>();
  /** Id of the control inside, if that has one of its own. */
  readonly for = input(`field-${++count}`);
  /**
   * Puts "*Required" beside the label while the control lacks its value: once the user has changed
   * the form, or "always".
   */
  readonly required = input<'' | 'always'>();
  /** In its place, a hint under the field, once the user has changed the form. */
  readonly missing = input<string>();
  /** The hint while the control holds something that its checks refuse. */
  readonly invalid = input<string>();
  /** Further hints, each with the condition under which it shows. */
  readonly hints = input<Record<string, boolean>>({});

  private readonly control = contentChild(NgControl);
  private readonly element = contentChild<unknown, ElementRef<HTMLElement>>(NgControl, {
    read: ElementRef,
  });
  /** The same, once it belongs to its form: in an `@if` it is found before. */
  private readonly bound = signal<AbstractControl | null>(null);
  private readonly lastChange = toSignal(
    toObservable(this.bound).pipe(switchMap((control) => control?.root.events ?? EMPTY)),
  );

  constructor() {
    afterRenderEffect(() => {
      this.bound.set(this.control()?.control ?? null);
      const element = this.element()?.nativeElement;
      const control =
        document.getElementById(this.for()) ??
        (element?.matches('input, select, textarea') ? element : undefined);
      if (!control) return;
      control.id = this.for();
      control.setAttribute('aria-describedby', `${this.for()}-hints`);
      if (this.required() !== undefined || this.missing()) control.ariaRequired = 'true';
    });
  }

  protected isMissing(): boolean {
    const required = this.required();
    return required !== undefined && this.lacksValue(required === 'always');
  }

  protected shownHints(): string[] {
    // A field whose text can't be read, or lies outside its bounds, says so itself.
    if (this.errors().some((error) => ['unreadable', 'outside'].includes(error))) return [];
    const invalid = this.invalid();
    const isRefused = this.errors().some((error) => error !== 'required');
    const missing = this.missing();
    return [
      ...(missing && this.lacksValue() ? [missing] : []),
      ...(invalid && isRefused ? [invalid] : []),
      ...Object.keys(this.hints()).filter((hint) => this.hints()[hint]),
    ];
  }

  private lacksValue(isAlwaysTold = false): boolean {
    if (this.errors().join() !== 'required') return false;
    return isAlwaysTold || this.bound()!.root.dirty;
  }

  private errors(): string[] {
    this.lastChange();
    return Object.keys(this.bound()?.errors ?? {});
  }
}
