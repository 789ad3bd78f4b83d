import {
  ChangeDetectionStrategy,
  Component,
  effect,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';

/**
 * Makes a checkbox a switch. When the change is refused, `revert` shows the bound value again:
 *
 *     <input type="checkbox" vkSwitch #parking="vkSwitch" aria-label="Parking"
 *       [value]="isParked()" (onVkChange)="save($event, parking)" />
 */
@Component({
  // Styles are why this is a component: a directive can't have any.
  selector: 'input[vkSwitch]',
  exportAs: 'vkSwitch',
  template: '',
  styleUrl: './switch.directive.scss',
  host: { role: 'switch', '(change)': 'onVkChange.emit(checkbox.checked)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SwitchDirective {
  protected readonly checkbox: HTMLInputElement = inject(ElementRef).nativeElement;

  readonly value = input(false);
  /** What the user set. */
  readonly onVkChange = output<boolean>();

  constructor() {
    effect(() => this.revert());
  }

  revert(): void {
    this.checkbox.checked = this.value();
  }
}
