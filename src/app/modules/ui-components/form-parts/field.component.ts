import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
} from '@angular/core';

/**
 * A field of a form: its label, the control that you put inside, and what is wrong with it.
 *
 *     <vk-field label="Password" for="password" [hints]="{ 'Please enter your password': isEmpty }">
 *       <input type="password" class="form-control" id="password" formControlName="password" />
 *     </vk-field>
 */
@Component({
  selector: 'vk-field',
  template: `
    <div class="label-line">
      <label class="form-label" [for]="for()">{{ label() }}</label>
      @if (missing()) {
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
  /** Id of the control inside. */
  readonly for = input.required<string>();
  /** Each hint with the condition under which it shows. */
  readonly hints = input<Record<string, boolean>>({});
  /** Puts "*Required" beside the label. */
  readonly missing = input(false, { transform: booleanAttribute });

  protected readonly shownHints = computed(() =>
    Object.entries(this.hints())
      .filter(([, holds]) => holds)
      .map(([hint]) => hint),
  );

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      host
        .querySelector(`#${CSS.escape(this.for())}`)
        ?.setAttribute('aria-describedby', `${this.for()}-hints`);
    });
  }
}
