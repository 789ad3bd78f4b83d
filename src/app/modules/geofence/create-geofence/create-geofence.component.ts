/*
 * Turns the road between two chosen places into a fence and stores it under a name made from the
 * device id. Once the maps are loaded, a map is built and handed to the corridor. From there the
 * order matters: choose both places, find the road, have the polygon drawn, then save. If the view
 * came with a vehicle id, the save goes through the vehicle service first.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';

import { type GeoMap, maps } from '../../../../platform/maps';
import type { GeofenceRecord } from '../../../entity';
import { NotificationUtilService, watchChanges } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { GeofenceManagerService, VehicleManagerService } from '../../backend/services';
import { UrlModifierPipe } from '../../common';
import { type FoundPlace, PlaceSearchDirective, mapsLoading } from '../../tracker';
import { BusyButtonComponent, LoadStateComponent, submission } from '../../ui-components';
import { CorridorOnMap } from '../corridor-on-map';
import { GeofenceParserService } from '../geofence-parser.service';
import { FenceNews } from '../fence-and-route-news';
import { ROUTE_VIEW } from '../route-view';

/** A fence along the road between two places, named after a device. */
@Component({
  selector: 'vk-create-geofence',
  imports: [BusyButtonComponent, LoadStateComponent, PlaceSearchDirective],
  templateUrl: './create-geofence.component.html',
  styleUrl: './create-geofence.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateGeofenceComponent {
  private readonly client = inject(GeofenceManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly parser = inject(GeofenceParserService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly news = inject(FenceNews);
  private readonly router = inject(Router);
  private readonly submission = submission();

  private readonly views = inject(StateDataResolverService);
  protected readonly deviceId = this.views.getCurrentId('deviceId');
  private readonly vehicleId = this.views.getCurrentId('vehicleId');
  protected readonly from = signal<FoundPlace | undefined>(undefined);
  protected readonly to = signal<FoundPlace | undefined>(undefined);
  /**
   * Pulling the road changes the corridor's path, but a polygon already drawn is a copy and does
   * not follow by itself.
   */
  protected readonly corridor = new CorridorOnMap({ draggable: true });
  /** Of the road on show. Others may be chosen by now. */
  private ends = '';
  protected readonly isSubmitting = this.submission.isSubmitting;

  protected readonly map = signal<GeoMap | undefined>(undefined);
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  protected readonly loading = mapsLoading(() => this.loadFenceData());

  constructor() {
    watchChanges(() => !!(this.from() || this.to()));
    // Dropping the road makes a late directions answer return early; otherwise it could still
    // raise its alert after the component is gone.
    inject(DestroyRef).onDestroy(() => this.corridor.clearRoad());
  }

  /**
   * Both places must have been chosen, since neither is checked here.
   */
  protected createPath(): void {
    const [from, to] = [this.from()!, this.to()!];
    this.ends = `${from.name} to ${to.name}`;
    // A place without an address is searched by its name alone.
    const [origin, destination] = [from, to].map(
      ({ name, formatted_address = '' }) => name + formatted_address,
    );
    // The drawn polygon belongs to the previous road. Clearing it leaves nothing to save until the
    // new outline is drawn.
    this.corridor.clearPolygon();
    this.corridor.findRoad({ origin, destination }, this.panel().nativeElement);
  }

  /**
   * Needs a drawn polygon. It is read from the map object and not from the computed path, so
   * corners the user has moved are what gets stored.
   */
  protected saveGeo(): void {
    const fence: GeofenceRecord = {
      name: `${this.deviceId} route geofence`,
      description: this.ends,
      polygon: this.parser.googleToPolygon(this.corridor.polygon()!),
      status: 'A',
      geofenceType: 'alert',
    };
    const save = this.news.adding(this.client.save(fence));
    const [vehicleId, deviceId] = [this.vehicleId, this.deviceId!];
    // With a vehicle id the save is passed as a function, which leaves it to onDevice when to run
    // it. Without one it is submitted directly.
    const request = vehicleId ? this.vehicles.onDevice({ vehicleId, deviceId }, () => save) : save;
    // The toast appears in either case, but the router moves to the fences only while isShown
    // holds.
    this.submission.submit(request, (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Geofence Created' });
      if (isShown) this.router.navigateByUrl(new UrlModifierPipe().transform('/app/fence'));
    });
  }

  private loadFenceData(): void {
    const map = new (maps().Map)(this.area().nativeElement, ROUTE_VIEW);
    // The corridor's map is a plain field, read when a road or polygon is made, so it must be set
    // before either; a later change would not move them. The signal below is for readers that have
    // to react.
    this.corridor.map = map;
    this.map.set(map);
  }
}
