import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import type { Latest } from './latest';

/** Stands over a list while that is an earlier one, which could not be read anew. */
@Component({
  selector: 'vk-old-notice',
  template: `
    @if (of().isOld()) {
      <p class="text-danger" role="alert">
        The last refresh failed: this is how it was before.
        <button type="button" class="btn btn-sm btn-light" (click)="of().refresh()">
          Try again
        </button>
      </p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OldNoticeComponent {
  readonly of = input.required<Pick<Latest<never, unknown>, 'isOld' | 'refresh'>>();
}
