import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';

import type { Latest } from '../latest/latest';

/**
 * What stands in the place of something that is loading, missing or failed to load. With `inline`
 * it is a line under a drop-down whose choices are read.
 */
@Component({
  selector: 'vk-load-state',
  template: `
    @let state = of().state();
    @switch (state) {
      @case ('loading')
      @case ('empty') {
        <!-- Many screen readers only tell of changes in a region that was there before. -->
        <div role="status" [class.waiting]="state === 'loading'">
          @if (state === 'loading') {
            <span class="spinner-border spinner-border-sm" aria-hidden="true"></span> Loading…
          } @else {
            {{ empty() }}
          }
        </div>
      }
      @case ('failed') {
        <div role="alert">
          <p>{{ failed() }}</p>
          <button type="button" class="btn btn-sm btn-light" (click)="of().retry()">
            Try again
          </button>
        </div>
      }
    }
  `,
  styleUrl: './load-state.component.scss',
  host: { '[class.inline]': 'inline()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoadStateComponent {
  readonly of = input.required<Pick<Latest<never, unknown>, 'state' | 'retry'>>();
  readonly empty = input('Nothing here yet.');
  readonly failed = input('This could not be loaded.');
  readonly inline = input(false, { transform: booleanAttribute });
}
