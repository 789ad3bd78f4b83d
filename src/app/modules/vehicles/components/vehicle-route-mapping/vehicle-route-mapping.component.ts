import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  inject,
  input,
} from '@angular/core';
import { map, tap } from 'rxjs';

import type { Id, RouteRecord } from '../../../../entity';
import { NotificationUtilService } from '../../../../utils';
import { StateDataResolverService } from '../../../../utils/view-state';
import { RouteManagerService, VehicleManagerService } from '../../../backend/services';
import {
  AttachmentsComponent,
  type Choice,
  ConfirmDialogService,
  latest,
  submission,
} from '../../../ui-components';

/** The routes that a vehicle serves. */
@Component({
  selector: 'vk-vehicle-route-mapping',
  imports: [AttachmentsComponent],
  template: `
    <vk-attachments
      kind="Route"
      [of]="mappedRoutes"
      [all]="routes"
      [isSubmitting]="isSubmitting()"
      (attach)="addMapping($event)"
      (detach)="removeMapping($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleRouteMappingComponent implements OnInit {
  private readonly client = inject(VehicleManagerService);
  private readonly routeClient = inject(RouteManagerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly views = inject(StateDataResolverService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly sending = submission();

  readonly vehicleId = input.required<Id>();

  protected readonly mappedRoutes = latest(() =>
    this.client
      .fetchVehicleMappedRoutes(this.vehicleId())
      .pipe(map((routes) => routes.map(choiceOf))),
  );
  protected readonly routes = latest(() =>
    this.routeClient
      .fetchRouteList({ page: 0, pageSize: 10_000, searchText: '', sort: {}, searchParameter: {} })
      .pipe(map(({ records }) => records.map(choiceOf))),
  );
  protected readonly isSubmitting = this.sending.isSubmitting;

  ngOnInit(): void {
    this.mappedRoutes.ask();
    this.routes.ask();
  }

  protected addMapping(routeId: unknown): void {
    const change = { unMapRouteIds: [], mapRouteIds: [String(routeId)] };
    this.sending.submit(this.client.mapUnmapRoute(this.vehicleId(), change), () =>
      this.changed('Route Added'),
    );
  }

  protected removeMapping(routeId: unknown): void {
    const change = { unMapRouteIds: [String(routeId)], mapRouteIds: [] };
    this.dialogs.confirm({
      title: 'Are you sure!',
      content: 'Do you want to remove the Route?',
      style: 'danger',
      run: () =>
        this.client
          .mapUnmapRoute(this.vehicleId(), change)
          .pipe(tap(() => this.changed('Route removed'))),
    });
  }

  private changed(detail: string): void {
    this.toasts.uiSuccess({ summary: 'Info', detail });
    // Opens the page anew, with all that follows from the routes.
    if (!this.destroyRef.destroyed) {
      this.views.gotoState('edit-vehicles', { vehicleId: this.vehicleId() });
    }
  }
}

function choiceOf({ routeName, routeId }: RouteRecord): Choice {
  return { label: routeName, value: routeId };
}
