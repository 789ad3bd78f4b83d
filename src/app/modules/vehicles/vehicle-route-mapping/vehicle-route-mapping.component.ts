/*
 * Feeds the attachments component with the routes already mapped and the full list to choose from,
 * and hands it two functions to add or remove a mapping. Both go through the same server call, and
 * after a success both end in changed, which shows a toast and may reopen the edit page.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  inject,
  input,
} from '@angular/core';
import { tap } from 'rxjs';

import type { Id } from '../../../entity';
import { NotificationUtilService, hasChanges } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { RouteManagerService, VehicleManagerService } from '../../backend/services';
import { AttachmentsComponent, afterCommands, latest, wholeList } from '../../ui-components';

/** The routes that a vehicle serves. */
@Component({
  selector: 'vk-vehicle-route-mapping',
  imports: [AttachmentsComponent],
  template: `
    <vk-attachments
      kind="Route"
      [of]="mappedRoutes"
      [all]="routes"
      idKey="routeId"
      nameKey="routeName"
      [attach]="addMapping"
      [detach]="removeMapping"
      question="Do you want to remove the Route?"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleRouteMappingComponent implements OnInit {
  private readonly client = inject(VehicleManagerService);
  private readonly routeClient = inject(RouteManagerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly views = inject(StateDataResolverService);
  private readonly destroyRef = inject(DestroyRef);

  readonly vehicleId = input.required<Id>();

  /**
   * The request sits in a function so that the vehicle's id is read on each ask; a required input
   * has no value yet while the fields are set up.
   */
  protected readonly mappedRoutes = latest(
    () => this.client.fetchVehicleMappedRoutes(this.vehicleId()),
    afterCommands,
  );
  protected readonly routes = wholeList((page) => this.routeClient.fetchRouteList(page), 'routeId');

  ngOnInit(): void {
    // The first moment at which the required input can be read; in a constructor this would throw.
    this.mappedRoutes.ask();
  }

  /**
   * An arrow function keeps `this` when the child calls it. Route 7 is sent as mapRouteIds ['7']
   * with nothing to unmap; a failed request skips the tap, so no success is shown.
   */
  protected readonly addMapping = (routeId: Id) =>
    this.client
      .mapUnmapRoute(this.vehicleId(), { unMapRouteIds: [], mapRouteIds: [String(routeId)] })
      .pipe(tap(() => this.changed('Route Added')));

  protected readonly removeMapping = (routeId: Id) =>
    this.client
      .mapUnmapRoute(this.vehicleId(), { unMapRouteIds: [String(routeId)], mapRouteIds: [] })
      .pipe(tap(() => this.changed('Route removed')));

  /**
   * The toast appears even if the user has left meanwhile, but then the navigation is skipped, as
   * it would pull him back.
   */
  private changed(detail: string): void {
    this.toasts.uiSuccess({ summary: 'Info', detail });
    // Opens the page anew, with all that follows from the routes; what is typed there would be lost.
    if (!this.destroyRef.destroyed && !hasChanges()) {
      this.views.gotoState('edit-vehicles', { vehicleId: this.vehicleId() });
    }
  }
}
