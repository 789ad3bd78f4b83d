/*
 * Draws speed and speed limit as two lines over a shared time axis, with a slider below to narrow
 * the range. Both the spoken label and the chart option are computed from the one input, so they
 * change together. Without an input the template shows a message in place of the chart.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { EpochMs } from '../../../entity';
import { ChartComponent, type ChartOption } from '../../ui-components';

/**
 * The speed comes as text and the limit as a number, so the chart passes both through Number()
 * before use.
 */
export interface SpeedGraphPoint {
  date: EpochMs;
  /** km/h, with two decimals. */
  speed: string;
  /** km/h */
  speedLimit: number;
}

/** The speed of a vehicle over the time of day, against its limit; with a range to look closer. */
@Component({
  selector: 'vk-speed-time-chart',
  imports: [ChartComponent],
  template: `
    @if (speedGraphData()) {
      <vk-chart [label]="label()" [option]="option()" />
    } @else {
      <p class="text-danger text-center">This chart contains no data</p>
    }
  `,
  styles: `
    vk-chart {
      height: max(20rem, 100vh - 15rem);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpeedTimeChartComponent {
  readonly speedGraphData = input<readonly SpeedGraphPoint[]>();

  protected readonly label = computed(() => {
    const points = this.speedGraphData() ?? [];
    // Starting from 0 keeps the label readable for an empty list, where Math.max alone would give
    // -Infinity. Speeds of '18.52' and '42.10' give 42.1, as Number() drops the last zero.
    const highest = points.reduce((most, { speed }) => Math.max(most, Number(speed)), 0);
    return `Speed and speed limit over time. Highest speed: ${highest} km/h`;
  });
  protected readonly option = computed((): ChartOption => {
    const points = this.speedGraphData() ?? [];
    // Builds [time, value] pairs, as the time axis needs them. The limit gets one pair per
    // position too, so its line spans the same stretch as the speed.
    const line = (name: 'speed' | 'speedLimit', color: string) => ({
      name,
      color,
      type: 'line' as const,
      showSymbol: false,
      lineStyle: { width: 1.5 },
      data: points.map((point) => [point.date, Number(point[name])]),
    });
    // The bottom margin of 96 makes room for the slider: 48 high and 12 from the edge, it takes 60
    // and leaves 36 for the axis labels.
    return {
      animation: false,
      grid: { top: 40, right: 24, bottom: 96, left: 48 },
      legend: { top: 0 },
      tooltip: { trigger: 'axis', valueFormatter: (speedKmh) => `${speedKmh} km/h` },
      xAxis: {
        type: 'time',
        // Few enough that a phone shows every one of them, at even steps.
        splitNumber: 5,
        axisLabel: {
          // A tick at exactly midnight, in the browser's time zone, shows the date, such as '7
          // Mar'; any other shows the time, such as '14:30'. setHours returns the changed
          // timestamp, which is what makes the comparison work.
          formatter: (time) =>
            time === new Date(time).setHours(0, 0, 0, 0) ? '{d} {MMM}' : '{HH}:{mm}',
          hideOverlap: true,
          padding: [0, 6],
        },
      },
      yAxis: { type: 'value', min: 0 },
      dataZoom: [
        { type: 'slider', height: 48, bottom: 12, labelFormatter: '' },
        { type: 'inside' },
      ],
      series: [line('speed', '#518811'), line('speedLimit', '#ff0000')],
    };
  });
}
