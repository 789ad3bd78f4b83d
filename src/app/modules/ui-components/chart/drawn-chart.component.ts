import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
} from '@angular/core';
import { LineChart, type LineSeriesOption, PieChart, type PieSeriesOption } from 'echarts/charts';
import {
  DataZoomComponent,
  type DataZoomComponentOption,
  GridComponent,
  type GridComponentOption,
  LegendComponent,
  type LegendComponentOption,
  TooltipComponent,
  type TooltipComponentOption,
} from 'echarts/components';
import { type ComposeOption, type EChartsType, init, use } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';

export type ChartOption = ComposeOption<
  | LineSeriesOption
  | PieSeriesOption
  | GridComponentOption
  | TooltipComponentOption
  | LegendComponentOption
  | DataZoomComponentOption
>;

/** Brings the chart library, so only `vk-chart` may import this file. */
@Component({
  selector: 'vk-drawn-chart',
  template: '',
  styles: `
    :host {
      display: block;
      height: 100%;
    }

    // A contrast theme doesn't reach into the picture: it keeps the ground that it is drawn for.
    @media (forced-colors: active) {
      :host {
        background: var(--vk-surface);
        forced-color-adjust: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DrawnChartComponent {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  readonly option = input.required<ChartOption>();

  private chart?: EChartsType;

  constructor() {
    use([
      LineChart,
      PieChart,
      GridComponent,
      TooltipComponent,
      LegendComponent,
      DataZoomComponent,
      CanvasRenderer,
    ]);
    afterRenderEffect(() => {
      const { fontFamily } = getComputedStyle(this.host);
      this.chart ??= init(this.host);
      // Other data of the same series move there; a series that is gone leaves.
      this.chart.setOption(
        { textStyle: { fontFamily }, ...this.option() },
        { replaceMerge: ['series'] },
      );
    });
    const resized = new ResizeObserver(() => this.chart?.resize());
    resized.observe(this.host);
    inject(DestroyRef).onDestroy(() => {
      resized.disconnect();
      this.chart?.dispose();
    });
  }
}
