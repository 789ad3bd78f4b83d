import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import type { Latest } from '../latest/latest';
import { LoadStateComponent } from '../load-state/load-state.component';

/** Stands in an edit form's place while its record loads, and when there is none to edit. */
@Component({
  selector: 'vk-no-record',
  imports: [LoadStateComponent],
  template: `
    @if (of().state() !== 'loading') {
      @if (heading() ?? (of().state() === 'failed' ? '' : 'No Data'); as text) {
        <h3>{{ text }}</h3>
      }
      <img [src]="'assets/images/icons/' + picture() + '.png'" alt="" width="64" height="64" />
    }
    @if (of().state() !== 'empty') {
      <vk-load-state failed="The record could not be loaded." [of]="of()" />
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 2rem 0;
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoRecordComponent {
  readonly of = input.required<Pick<Latest<never, unknown>, 'state' | 'retry'>>();
  /** Without one it says that there is nothing, which nobody knows after a failure. */
  readonly heading = input<string>();
  readonly picture = input<'cloud-computing-error' | 'prohibition'>('cloud-computing-error');
}
