/*
 * Fetches the stop times of the chosen routes for one day and shift, and turns them into arrivals
 * grouped by route. `ngOnInit` asks for the first time, and a timer refreshes the same source
 * until the component is destroyed. Trying again after a failure is passed to the parent as an
 * event instead of being repeated here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  inject,
  input,
  output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { interval, map } from 'rxjs';

import type { EpochMs, Id, VehicleRecord } from '../../entity';
import { RouteManagerService } from '../backend/services';
import {
  LoadStateComponent,
  OldNoticeComponent,
  type RouteArrivals,
  StepsComponent,
  latest,
} from '../ui-components';
import { stopArrival } from './stop-arrivals';

const REFRESH_MS = 2 * 60_000;

/** Where the buses of some routes have been on a shift. It looks again every two minutes. */
@Component({
  selector: 'vk-route-dashboard-list',
  imports: [LoadStateComponent, OldNoticeComponent, StepsComponent],
  template: `
    @if (stoppageMap.value(); as routes) {
      <vk-old-notice [of]="stoppageMap" />
      <vk-steps [resultList]="routes" />
    } @else if (stoppageMap.isUnanswered()) {
      <vk-load-state failed="The arrivals could not be loaded." [of]="attempt" />
    } @else {
      <h2 class="report-note">No Data available</h2>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RouteDashboardListComponent implements OnInit {
  private readonly client = inject(RouteManagerService);

  readonly routeId = input.required<Id[]>();
  /** Midnight of the day. */
  readonly fromDate = input.required<EpochMs>();
  readonly vehicle = input<VehicleRecord>();
  readonly shift = input.required<string>();
  readonly submitAgain = output<void>();

  protected readonly stoppageMap = latest(() =>
    this.client
      .fetchStoppageTime({
        routeIds: this.routeId(),
        fromDate: this.fromDate(),
        shift: this.shift(),
      })
      .pipe(
        map((answer) => {
          // Without a vehicle, or with one that has no `ll`, there is no `stateData`. Otherwise
          // all routes of the answer share this one object.
          const { vehicleId, ll } = this.vehicle() ?? {};
          const stateData = ll ? { key: 'vehicles', data: { vehicleId } } : undefined;
          // A missing answer, and a route without stops, count as empty lists. Should a route id
          // occur twice, the `Map` keeps the later entry.
          const routes = (answer?.records ?? []).map(
            ({ routeId, routeName, stoppageTimeModelList }): [Id, RouteArrivals] => [
              routeId,
              {
                stateData,
                data: (stoppageTimeModelList ?? []).map((stop) =>
                  stopArrival(stop, routeName, this.fromDate()),
                ),
              },
            ],
          );
          // An empty `Map` is truthy and would take the template's first branch as a board with
          // nothing on it; `null` does not.
          return routes.length ? new Map(routes) : null;
        }),
      ),
  );
  /** The filter may have changed since: another try is another submit. */
  protected readonly attempt = {
    state: this.stoppageMap.state,
    retry: () => this.submitAgain.emit(),
  };

  constructor() {
    // Belongs in the constructor, because `takeUntilDestroyed()` without an argument needs an
    // injection context. The first tick comes only after the full two minutes, so it does not
    // replace the first `ask`.
    interval(REFRESH_MS)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.stoppageMap.refresh());
  }

  ngOnInit(): void {
    // Not earlier than here: the required inputs have no value in the constructor, and reading
    // them there throws.
    this.stoppageMap.ask();
  }
}
