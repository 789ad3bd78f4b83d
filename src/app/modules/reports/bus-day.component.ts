/*
 * Frames a report on one day: it owns the date form and the map of trips, and leaves the list to
 * the template placed inside it. The chosen filter goes to that template as its implicit value. A
 * trip comes back through open, and each submit makes the viewer forget the trip it had.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  contentChild,
  viewChild,
} from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { serverNow, startOfDay } from '../../utils';
import { DateFieldComponent, FieldComponent } from '../ui-components';
import { ReportCardComponent, ReportDirective } from './frame';
import { TripViewerComponent } from './trip-viewer';

/**
 * A report on one day of the shift buses, yesterday at first, whose trips open on the map. The
 * template inside shows it:
 *
 *     <vk-bus-day #day>
 *       <ng-template let-filter>
 *         <vk-bus-report-list [filter]="filter" (currentReport)="day.open(tripOf($event))" />
 *       </ng-template>
 *     </vk-bus-day>
 */
@Component({
  selector: 'vk-bus-day',
  imports: [
    DateFieldComponent,
    FieldComponent,
    NgTemplateOutlet,
    ReactiveFormsModule,
    ReportCardComponent,
    ReportDirective,
    TripViewerComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a route to view report"
      [form]="form"
      (submit)="viewer().forget()"
    >
      <vk-field label="Date">
        <vk-date-field [formControl]="form.controls.from" [firstYear]="2017" />
      </vk-field>
      <ng-container *vkReport="let filter of form">
        <ng-container
          [ngTemplateOutlet]="list()"
          [ngTemplateOutletContext]="{ $implicit: filter }"
        />
      </ng-container>
    </vk-report-card>
    <vk-trip-viewer />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusDayComponent {
  /**
   * Takes the first template in the content; reading it throws if there is none.
   */
  protected readonly list = contentChild.required(TemplateRef);
  protected readonly viewer = viewChild.required(TripViewerComponent);

  /**
   * Counted from the server's clock: at 10:00 on 5 March this is 0:00 on 4 March. As it is never
   * empty at first, the form starts out valid.
   */
  protected readonly form = new FormGroup({
    from: new FormControl<Date | null>(startOfDay(new Date(serverNow()), -1), Validators.required),
  });

  open(trip: Parameters<TripViewerComponent['open']>[0]): void {
    // The viewer exists only once this component's view has been created, so open may be called
    // from an event but not during construction.
    this.viewer().open(trip);
  }
}
