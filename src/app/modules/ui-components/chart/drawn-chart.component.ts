/*
 * Draws an ECharts picture on a canvas inside its host element and keeps it in step with the
 * `option` input. The chart is created once, after the first rendering, and later options go to
 * that same chart. It follows the size of the host and is disposed of with the component.
 */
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
  | LegendComponentOption
  | DataZoomComponentOption
> & { tooltip: TooltipComponentOption };

const GAP_PX = 16;

/** Brings the chart library, so only `vk-chart` may import this file. */
@Component({
  selector: 'vk-drawn-chart',
  template: '',
  styles: `
    :host {
      display: block;
      height: 100%;
      // An old tooltip stays where it was when the window gets smaller.
      overflow: hidden;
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

  /** Beside the pointer, and never beyond the chart or the window. */
  private readonly tooltip: TooltipComponentOption = {
    confine: true,
    // Right of the middle the tooltip goes to the left of the pointer: in a chart 400 wide, with
    // the pointer at 300 and a tooltip 120 wide, it starts at 300 - 120 - 16 = 164. `lowest` is
    // the top, counted from the chart's own, at which the tooltip still ends within the window.
    position: ([x, y], _params, _element, _rect, { contentSize, viewSize }) => {
      const [width, height] = contentSize;
      const lowest = window.innerHeight - this.host.getBoundingClientRect().top - height;
      return [x > viewSize[0] / 2 ? x - width - GAP_PX : x + GAP_PX, Math.min(y + GAP_PX, lowest)];
    },
  };

  constructor() {
    // The core of ECharts draws only what is registered, so this has to come before `init`. A new
    // kind of series or component in `ChartOption` needs its entry here too.
    use([
      LineChart,
      PieChart,
      GridComponent,
      TooltipComponent,
      LegendComponent,
      DataZoomComponent,
      CanvasRenderer,
    ]);
    // Runs again when `option` changes. The font is read from the page, as a canvas doesn't
    // inherit it, but an option's own `textStyle` replaces it whole. The tooltip is merged field
    // by field, and the option's fields win.
    afterRenderEffect(() => {
      const option = this.option();
      const { fontFamily } = getComputedStyle(this.host);
      this.chart ??= init(this.host);
      // Other data of the same series move there; a series that is gone leaves.
      this.chart.setOption(
        { textStyle: { fontFamily }, ...option, tooltip: { ...this.tooltip, ...option.tooltip } },
        { replaceMerge: ['series'] },
      );
    });
    // ECharts doesn't notice by itself that its element has changed size. The observer may report
    // before there is a chart, hence the `?.`.
    const resized = new ResizeObserver(() => this.chart?.resize());
    resized.observe(this.host);
    inject(DestroyRef).onDestroy(() => {
      resized.disconnect();
      this.chart?.dispose();
    });
  }
}
