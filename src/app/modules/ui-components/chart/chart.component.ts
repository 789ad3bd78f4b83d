import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { startAnew } from '../../../utils';
import { type ChartOption, DrawnChartComponent } from './drawn-chart.component';

/**
 * A chart, as the options of ECharts describe it: lines over time, or a donut. The library comes
 * with the first one in sight: phones hide that of the home screen.
 */
@Component({
  selector: 'vk-chart',
  imports: [DrawnChartComponent],
  template: `
    @defer (on viewport) {
      <vk-drawn-chart role="img" [attr.aria-label]="label()" [option]="option()" />
    } @placeholder {
      <div></div>
    } @loading (after 300ms) {
      <p role="status">
        <span class="spinner-border spinner-border-sm" aria-hidden="true"></span> Loading…
      </p>
    } @error {
      <div role="alert">
        <p>The chart could not be loaded.</p>
        <button type="button" class="btn btn-light" (click)="startAnew()">Try again</button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 100px;
      min-height: 100px;
    }

    p {
      margin: 0;
      padding: 2rem 1rem 1rem;
    }

    p,
    div {
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartComponent {
  readonly option = input.required<ChartOption>();
  /** What it tells, in words, for those who can't see it. */
  readonly label = input.required<string>();

  protected readonly startAnew = startAnew;
}
