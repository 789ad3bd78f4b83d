/*
 * Draws a layout tree by calling itself: a cell with `children` becomes a nested row, a cell
 * without them shows the widget it names. An empty list still counts as children and gives an
 * empty row.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import type { LayoutNode } from '../../entity';
import { GenerateViewComponent } from './generate-view.component';

/** Draws a layout node's children as a row of the page's twelve columns. */
@Component({
  selector: 'vk-generate-template',
  imports: [GenerateViewComponent],
  template: `
    <div class="row">
      @for (cell of confg().children; track cell) {
        <div [class]="getClass(cell)">
          @if (cell.children) {
            <vk-generate-template [confg]="cell" />
          } @else {
            <vk-generate-view [key]="cell.widget" />
          }
        </div>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenerateTemplateComponent {
  readonly confg = input.required<LayoutNode>();

  protected getClass({ width, cssClass = '' }: LayoutNode): string {
    // A width of 6 with the class "p-0" gives "col-md-6 col-sm-6 p-0".
    return `col-md-${width} col-sm-${width} ${cssClass}`;
  }
}
