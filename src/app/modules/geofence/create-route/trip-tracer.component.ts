/*
 * Asks for the points of one vehicle in a time window and draws them as a line with a marker at
 * both ends. A valid form starts the request through trip, whose answer is filtered and handed to
 * draw. What is drawn is kept in trace, so that the next report can take it off the map before it
 * asks.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { defaultIfEmpty, map, tap } from 'rxjs';

import { type GeoMap, Marker, type Polyline } from '../../../../platform/maps';
import type { TripPoint, TripWindowRequest } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { ReportsManagerService } from '../../backend/services';
import { TRIP_START, arrowLine, autoZoom, isPlace, toLatLng } from '../../tracker';
import {
  DateWindowComponent,
  FieldComponent,
  LoadStateComponent,
  VehicleSelectComponent,
  latest,
  timeText,
  timeWindow,
  vehicleList,
} from '../../ui-components';

const LABEL = { color: 'black', fontWeight: 'bold', fontSize: '14px' };

/** Draws on a map where a vehicle was between two times. */
@Component({
  selector: 'vk-trip-tracer',
  imports: [
    DateWindowComponent,
    FieldComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    VehicleSelectComponent,
  ],
  templateUrl: './trip-tracer.component.html',
  styles: 'vk-load-state:not(:empty) { margin-bottom: 0.75rem; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripTracerComponent {
  private readonly reports = inject(ReportsManagerService);
  private readonly toasts = inject(NotificationUtilService);

  /**
   * May be undefined at first, but must be set by the time points arrive, because draw and traceOf
   * rely on it.
   */
  readonly map = input<GeoMap | undefined>();

  protected readonly vehicles = vehicleList();
  protected readonly dayReportForm = new FormGroup({
    uniqueId: new FormControl('', { nonNullable: true, validators: Validators.required }),
    ...timeWindow(),
  });
  /**
   * Points without a usable position are dropped before drawing. A request that completes without
   * a value counts as an empty list, so draw still runs and the user is told that there is no
   * trip.
   */
  protected readonly trip = latest((window: TripWindowRequest) =>
    this.reports.fetchNearestdetails(window).pipe(
      map(({ data }) => data.filter((point) => isPlace(toLatLng(point)))),
      defaultIfEmpty([]),
      tap((points) => this.draw(points)),
    ),
  );
  /**
   * Lines and markers share setMap, which is all that is needed to remove them.
   */
  private trace: { setMap(map: GeoMap | null): void }[] = [];

  /** Only two days are offered; earlier ones can be typed. */
  protected readonly dayBefore = (to: Date) => {
    // A copy, because setDate changes the date it is called on. On the 1st it is given 0, which is
    // the last day of the month before.
    const day = new Date(to);
    day.setDate(day.getDate() - 1);
    return day;
  };

  protected showReport(): void {
    const { uniqueId, from, to } = this.dayReportForm.getRawValue();
    // The checks for null also narrow the types for getTime below.
    if (this.dayReportForm.invalid || !from || !to) return;
    // This has to come before the new answer: draw replaces the array without removing anything,
    // and the old line could then no longer be reached.
    this.trace.forEach((thing) => thing.setMap(null));
    this.trace = [];
    this.trip.ask({ uniqueId, startTime: from.getTime(), endTime: to.getTime() });
  }

  private draw(points: readonly TripPoint[]): void {
    // Points that were all filtered out end in the same warning as an empty answer.
    if (points.length) {
      this.trace = this.traceOf(points);
      autoZoom(this.map()!, points);
    } else {
      this.toasts.uiWarn({ summary: 'No trip found.' });
    }
  }

  private traceOf(points: readonly TripPoint[]): (Polyline | Marker)[] {
    const map = this.map()!;
    const path = points.map(toLatLng);
    // With a single point both are 0, and the two markers stand on the same spot.
    const [first, last] = [0, points.length - 1];
    // The index serves points and path alike, as both have the same length and order.
    const label = (i: number) => ({
      ...LABEL,
      text: timeText(points[i].time, 'hh:mm a MMM, dd yyyy'),
    });
    return [
      arrowLine(path, 'black', map),
      new Marker({
        map,
        position: path[first],
        label: label(first),
        icon: TRIP_START,
      }),
      new Marker({ map, position: path[last], label: label(last) }),
    ];
  }
}
