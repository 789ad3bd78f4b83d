/*
 * Shows trips as cards, page by page, with one button for the map and one for the speed graph. The
 * trips pass from the input through the pages into the rows that the template draws. A button only
 * emits its trip, so opening the map or the graph is left to the parent. The pager gets the same
 * pages object and the list element.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

import type { TripReportRow } from '../../entity';
import { PagerComponent, emptyToDash, gradually, inPages } from '../ui-components';
import { TIME_AND_DAY, timeText } from './frame';
import { startOf } from './trip-columns';
import { TripSummaryComponent } from './trip-viewer';

/** The trips of a report in narrow windows, each on a card. */
@Component({
  selector: 'vk-trip-cards',
  imports: [PagerComponent, TripSummaryComponent],
  template: `
    <ul #list class="list-unstyled">
      @for (trip of shown(); track $index) {
        <li class="vk-panel mb-2">
          <vk-trip-summary [trip]="trip" [time]="time">
            <button
              besideDistance
              type="button"
              class="btn btn-sm btn-light ms-auto"
              [attr.aria-label]="'Preview on Map ' + startOf(trip)"
              (click)="currentReport.emit(trip)"
            >
              <i class="fa fa-map-marker" aria-hidden="true"></i>
            </button>
            <button
              besideDuration
              type="button"
              class="btn btn-sm btn-light ms-auto"
              [attr.aria-label]="'Graph ' + startOf(trip)"
              (click)="showGraph.emit(trip)"
            >
              <i class="fa fa-bar-chart" aria-hidden="true"></i>
            </button>
          </vk-trip-summary>
        </li>
      }
    </ul>
    <vk-pager [of]="pages" [list]="list" />
  `,
  // A month of trips: only those in sight are laid out.
  styles: `
    li {
      content-visibility: auto;
      contain-intrinsic-size: auto 9.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripCardsComponent {
  readonly trips = input.required<readonly TripReportRow[]>();
  readonly currentReport = output<TripReportRow>();
  readonly showGraph = output<TripReportRow>();

  /**
   * With 100 to a page, 250 trips fill two pages and put 50 on a third. This field must stay above
   * the next one, which reads pages.rows while the class is being initialised.
   */
  protected readonly pages = inPages(this.trips, 100);
  protected readonly shown = gradually(this.pages.rows);
  /**
   * A template sees only members of its class, so the imported function needs a field. It sets the
   * button labels of one card apart from those of the next.
   */
  protected readonly startOf = startOf;
  /**
   * An arrow function kept in a field gives each summary the same reference on every check, so its
   * input does not change needlessly.
   */
  protected readonly time = (time: number) => emptyToDash(timeText(time, TIME_AND_DAY));
}
