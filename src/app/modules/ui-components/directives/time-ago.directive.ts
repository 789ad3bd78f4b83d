import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { NumberText } from '../../../entity';
import { timeNow, toNumber } from '../../../utils';
import { timeAgo } from './time-ago';

/** Says how long ago a time was, and keeps that up to date: `<span [vkTimeAgo]="serverTime">`. */
@Component({
  selector: '[vkTimeAgo]',
  template: `
    @if (text(); as text) {
      <span [textContent]="text"></span>
    } @else {
      <span class="live-data-message">Live</span>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeAgoDirective {
  /** Milliseconds since the epoch. */
  readonly vkTimeAgo = input.required<NumberText | null | undefined>();

  private readonly now = timeNow();
  protected readonly text = computed(() => timeAgo(this.now() - toNumber(this.vkTimeAgo())));
}
