import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import type { EpochMs, TripReportRow } from '../../../entity';

/** A trip in four lines from its start to its end. Buttons inside stand beside the middle ones. */
@Component({
  selector: 'vk-trip-summary',
  template: `
    @let row = trip();
    <p class="start">{{ row.startAddress }}&nbsp;({{ time()(row.tripStartTime) }})</p>
    <p>
      <i class="fa fa-road" aria-hidden="true"></i>&nbsp;{{ row.formattedDistance }} km
      <ng-content select="[besideDistance]" />
    </p>
    <p>
      <i class="fa fa-clock-o" aria-hidden="true"></i>&nbsp;&nbsp;{{ row.formattedDuration }}
      <ng-content select="[besideDuration]" />
    </p>
    <p class="end">{{ row.endAddress }}&nbsp;({{ time()(row.tripEndTime) }})</p>
  `,
  styleUrl: './trip-summary.component.scss',
  host: { translate: 'no' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripSummaryComponent {
  readonly trip = input.required<TripReportRow>();
  /** How times are written. */
  readonly time = input.required<(time: EpochMs) => string>();
}
