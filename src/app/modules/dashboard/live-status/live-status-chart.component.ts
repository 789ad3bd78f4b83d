/*
 * Draws five counts as a donut of four slices. The inputs become numbers on their way in, the
 * slices derive from them, and the total, the spoken label and the chart's option derive from the
 * slices, so that one changed count reaches them all. A total of zero puts a notice above the
 * chart.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { NumberText } from '../../../entity';
import { ChartComponent, type ChartOption } from '../../ui-components';

/** A count may come as a text, and texts would be joined. */
const toCount = (count: NumberText) => Number(count) || 0;

/** The fleet as a donut, by the state of its vehicles. */
@Component({
  selector: 'vk-live-status-chart',
  imports: [ChartComponent],
  template: `
    @if (!total()) {
      <p class="text-danger text-center">This chart contains no data</p>
    }
    <vk-chart [label]="label()" [option]="option()" />
  `,
  styles: `
    vk-chart {
      height: 320px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveStatusChartComponent {
  readonly running = input.required({ transform: toCount });
  readonly stopped = input.required({ transform: toCount });
  readonly idle = input.required({ transform: toCount });
  readonly noData = input.required({ transform: toCount });
  readonly neverData = input.required({ transform: toCount });

  /**
   * With 3 in `noData` and 2 in `neverData` the last slice is 5. `option` finds the idle slice by
   * its name, so renaming it here alone would lose its dark label.
   */
  private readonly slices = computed(() => [
    { name: 'Running', value: this.running(), itemStyle: { color: '#518811' } },
    { name: 'Idle', value: this.idle(), itemStyle: { color: '#ffc107' } },
    { name: 'Stopped', value: this.stopped(), itemStyle: { color: '#FF5722' } },
    { name: 'No Data', value: this.noData() + this.neverData(), itemStyle: { color: '#5d5d5d' } },
  ]);
  /**
   * `toCount` has made 0 of whatever is no number, so a single bad count can't turn the sum into
   * NaN.
   */
  protected readonly total = computed(() =>
    this.slices().reduce((sum, { value }) => sum + value, 0),
  );
  /**
   * Reads, for example, 'Vehicles: Running 2, Idle 1, Stopped 0, No Data 5'.
   */
  protected readonly label = computed(
    () =>
      `Vehicles: ${this.slices()
        .map(({ name, value }) => `${name} ${value}`)
        .join(', ')}`,
  );
  /**
   * The label of a slice overrides that of the series. It is hidden at 0, and dark for the idle
   * slice, whose yellow would make white text hard to read.
   */
  protected readonly option = computed<ChartOption>(() => ({
    legend: { top: 0 },
    tooltip: { trigger: 'item', formatter: '{b}: {c} ({d}%)' },
    series: {
      type: 'pie',
      radius: ['45%', '78%'],
      center: ['50%', '56%'],
      label: { position: 'inside', formatter: '{c}', color: '#fff', fontWeight: 600 },
      // A state without vehicles has no slice, only its place in the legend.
      stillShowZeroSum: false,
      data: this.slices().map((slice) => ({
        ...slice,
        label: { show: slice.value > 0, ...(slice.name === 'Idle' && { color: '#332701' }) },
      })),
    },
  }));
}
