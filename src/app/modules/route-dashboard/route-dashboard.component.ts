/*
 * Gathers routes, shift, day and an optional vehicle, and turns them into the filter of a board on
 * submit. Choosing a vehicle swaps the routes on offer from the full list to those mapped to that
 * vehicle, and drops the routes picked before. The submitted filter is a copy in its own signal,
 * so later edits to the form leave it alone until the next submit.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { EpochMs, Id, VehicleRecord } from '../../entity';
import { startOfDay, today } from '../../utils';
import { RouteManagerService, VehicleManagerService } from '../backend/services';
import {
  DateFieldComponent,
  FieldComponent,
  ListBoxComponent,
  LoadStateComponent,
  VehicleSelectComponent,
  firstAnswers,
  latest,
  vehicleList,
  wholeList,
} from '../ui-components';
import { RouteDashboardListComponent } from './route-dashboard-list.component';

const ROUTE_DASHBOARD_FORM: Form<{
  vehicleId: string;
  routeId: Id[];
  shift: string;
  from: Date | null;
}> = {
  elements: [
    { key: 'vehicleId', active: true, required: false },
    { key: 'routeId', active: true, required: true },
    { key: 'shift', active: true, required: true },
    { key: 'from', active: true, required: true },
  ],
};

interface ReportFilter {
  routeId: Id[];
  from: EpochMs;
  vehicle?: VehicleRecord;
  shift: string;
}

/** Which buses came on time: the routes, the shift and the day to look at, and the board. */
@Component({
  selector: 'vk-route-dashboard',
  imports: [
    DateFieldComponent,
    FieldComponent,
    ListBoxComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    RouteDashboardListComponent,
    VehicleSelectComponent,
  ],
  templateUrl: './route-dashboard.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RouteDashboardComponent {
  private readonly routes = inject(RouteManagerService);
  private readonly client = inject(VehicleManagerService);

  protected readonly routeDashboardForm = inject(FormBuilderService).build(ROUTE_DASHBOARD_FORM);
  protected readonly maxFromDate = today();
  // The board's own names for two of them; the timetables begin these with a capital.
  protected readonly shifts = [
    ['Morning', 'morning'],
    ['Evening', 'evening'],
    ...['Gen. Day Shift', 'Gen. Night Shift', 'A Shift', 'B Shift', 'C Shift'].map((s) => [s, s]),
  ];

  protected readonly vehicles = vehicleList();
  protected readonly isReady = firstAnswers(() => [this.vehicles]);
  private readonly allRoutes = wholeList((page) => this.routes.fetchRouteList(page), 'routeId');
  private readonly vehicleRoutes = latest((id: Id) => this.client.fetchVehicleMappedRoutes(id));
  private readonly isVehicleChosen = signal(false);
  /**
   * Gives the source itself rather than its value; `choices` then reads the value of whichever
   * source is current.
   */
  protected readonly routeList = computed(() =>
    this.isVehicleChosen() ? this.vehicleRoutes : this.allRoutes,
  );
  /**
   * As long as the source has no value there are simply no choices.
   */
  protected readonly choices = computed(() =>
    (this.routeList().value() ?? []).map(({ routeId, routeName }) => ({
      value: routeId!,
      label: routeName,
    })),
  );

  /** The filter submitted last, alone in its list: a new one makes a new board. */
  protected readonly submitted = signal<ReportFilter[]>([]);

  constructor() {
    const { from, vehicleId } = this.routeDashboardForm.controls;
    // `reset` fills in the day and still leaves the control pristine and untouched.
    from.reset(this.maxFromDate());
    vehicleId.valueChanges.pipe(takeUntilDestroyed()).subscribe((id) => this.onVehicleChange(id));
  }

  protected showReport(): void {
    // Only another try gets here then: what it was for stands in the form no more.
    if (this.routeDashboardForm.invalid) return this.submitted.set([]);
    const { vehicleId, routeId, shift, from } = this.routeDashboardForm.getRawValue();
    // The form holds the id as text while a record may hold a number, hence the comparison as
    // strings: 12 matches '12'. Without a match `vehicle` is undefined, which the filter allows.
    const vehicle = this.vehicles.value()?.find((v) => String(v.vehicleId) === vehicleId);
    // The cast rests on the check above, since `from` is required. The list adds the timetable's
    // hours and minutes to this moment, so it has to be the start of the day and not the time that
    // was picked.
    const day = startOfDay(from as Date).getTime();
    // A new array each time, so the signal also changes when the same filter is submitted twice.
    this.submitted.set([{ routeId: routeId as Id[], from: day, vehicle, shift }]);
  }

  private onVehicleChange(id: string): void {
    // The routes picked so far may not belong to the new vehicle, so they go before the source
    // changes.
    this.routeDashboardForm.controls.routeId.reset();
    this.isVehicleChosen.set(!!id);
    // An empty id sends no request: the flag above has already switched back to `allRoutes`, and
    // the last vehicle's routes go unread.
    if (id) this.vehicleRoutes.ask(id);
  }
}
