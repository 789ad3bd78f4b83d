import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  type OnInit,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { Subscription, from, switchMap, tap } from 'rxjs';

import { environment } from '../../../../environments/environment';
import { type GeoMap, type Polyline, loadMaps } from '../../../../platform/maps';
import type { GeoPoint, MapMarkerDTO, TripRow, VehicleRecord } from '../../../entity';
import { ApplicationMapManagerService, toNumber } from '../../../utils';
import { ApplicationBackendService } from '../../backend/services';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';
import { latest } from '../../ui-components/latest/latest';
import { FollowingView } from '../following-view';
import { addMapButtons } from '../map-buttons';
import type { PlacedOverlay } from '../overlays/placed-overlay';
import type { VehiclePopup } from '../overlays/vehicle-popup';
import { isPlace, toLatLng } from '../places';
import { markTripEnds } from '../trip-ends';
import { createTripPolyline } from '../trip-lines';
import { createPopup, generateMap } from '../vehicle-map';
import { FollowedVehicle } from './followed-vehicle';
import { PhoneOnMap } from './phone-on-map';
import { WalkingRoute } from './walking-route';

const NEAR = 16;
const COUNTRY = 5;

/** The map of the current build with the vehicle's marker on it. */
export interface CurrentMap {
  map: GeoMap;
  marker: VehiclePopup;
}

/** Follows one vehicle, draws its trips, and shows the way to it on foot. */
@Component({
  selector: 'vk-live-tracking-map',
  imports: [LoadStateComponent],
  template: `
    <vk-load-state [of]="styles" failed="The map could not be loaded." />
    <div #container></div>
  `,
  styleUrl: './live-tracking-map.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveTrackingMapComponent implements OnInit {
  private readonly mapManager = inject(ApplicationMapManagerService);
  private readonly backend = inject(ApplicationBackendService);

  readonly vehicle = input.required<VehicleRecord>();
  readonly currentMap = output<CurrentMap>();
  /** The user wants the map anew; it is built after the listeners have run. */
  readonly resetMap = output<void>();
  /** In km/h, for the next trip. Without one a trip has one colour. */
  speedLimit?: number | null;

  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  protected readonly styles = latest(() =>
    from(loadMaps(environment.maps)).pipe(
      switchMap(() => this.backend.fetchMapStyles()),
      tap((rules) => this.buildMap(Array.isArray(rules) ? rules : undefined)),
    ),
  );

  private map?: GeoMap;
  private view?: FollowingView;
  private autoZoomEnabled = true;
  /** Before something else wanted to be seen as a whole: a trip, a way on foot, the country. */
  private liveZoom?: number;
  /** Ends with the map of the current build. */
  private build = new Subscription();

  private path: GeoPoint[] = [];
  private trip: Polyline[] = [];
  private anchors: PlacedOverlay[] = [];

  private isFindYouCar = false;
  private readonly phone = new PhoneOnMap((position) =>
    this.mapManager.setFindYourCarLocation(position),
  );
  /** Whether it is known where the user is. */
  readonly phoneState = this.phone.state.asReadonly();
  private readonly route = new WalkingRoute();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.endBuild());
  }

  ngOnInit(): void {
    this.styles.ask();
  }

  /** Takes the start and end marks of all trips off the map. */
  clearAnchors(): void {
    for (const anchor of this.anchors) anchor.setMap(null);
    this.anchors = [];
  }

  /** Takes the lines of the last trip off the map, which then follows the vehicle again. */
  clearPath(): void {
    for (const line of this.trip) line.setMap(null);
    this.trip = [];
    this.path = [];
  }

  /** Takes the way on foot off the map. */
  clearMap(): void {
    this.route.remove();
  }

  setisFindYouCar(on: boolean): void {
    this.isFindYouCar = on;
    if (on) this.view?.rest();
    if (on && this.map && this.phoneState() === 'denied') this.phone.watch(this.map);
  }

  /** Draws the way from the phone to the vehicle; before the phone's place is known, nothing. */
  findCar(vehicle: VehicleRecord): void {
    if (!this.map || !this.phone.position || !vehicle.ll?.latitude) return;
    this.isFindYouCar = true;
    this.liveZoom ??= this.map.getZoom();
    this.route.draw(this.map, this.phone.position, vehicle);
  }

  /** Moves the view there while Auto Zoom is on. */
  setCenter(point: GeoPoint): void {
    if (this.autoZoomEnabled) this.view?.center(point);
  }

  private buildMap(rules?: object[]): void {
    this.endBuild();
    const vehicle = this.vehicle();
    const area = document.createElement('div');
    area.className = 'real-map-div';
    area.style.height = '100%';
    this.container().nativeElement.replaceChildren(area);

    const isPlaced = !!vehicle.ll && isPlace(toLatLng(vehicle.ll));
    const zoom = isPlaced ? NEAR : COUNTRY;
    const map = generateMap(area, { center: vehicle.ll, zoom }, rules);
    // Until the first position comes.
    if (!isPlaced) this.liveZoom = NEAR;
    map.setOptions({ minZoom: 3, maxZoom: 20 });
    addMapButtons(map, {
      isAutoZoom: this.autoZoomEnabled,
      autoZoom: (on) => {
        this.autoZoomEnabled = on;
        this.view?.rest();
      },
      resetMap: () => {
        this.resetMap.emit();
        this.buildMap(rules);
      },
    });
    this.map = map;
    this.view = new FollowingView(map);
    const marker = createPopup(markerOf(vehicle));
    marker.setMap(map);
    const followed = new FollowedVehicle(map, marker, () => {
      // Its last glide goes on while a trip or the way to it is already on show.
      if (!this.path.length && !this.isFindYouCar) this.zoomAutomatically(marker);
    });
    this.currentMap.emit({ map, marker });

    const { mapManager } = this;
    this.build = new Subscription(() => this.phone.stop());
    this.phone.watch(map);
    this.build.add(mapManager.getCurrentLocation().subscribe((at) => followed.take(at)));
    this.build.add(mapManager.getFindYourCarLocation().subscribe((at) => this.followPhone(at)));
    this.build.add(mapManager.getTrip().subscribe((rows) => this.showTrip(rows, marker)));
  }

  private endBuild(): void {
    this.build.unsubscribe();
    this.route.remove();
    this.clearPath();
    this.clearAnchors();
    this.liveZoom = undefined;
  }

  private zoomAutomatically(marker: VehiclePopup): void {
    if (!this.autoZoomEnabled) return;
    const place = marker.getPosition();
    const center = { latitude: place.lat(), longitude: place.lng() };
    if (this.path.length) {
      this.liveZoom ??= this.map!.getZoom();
      this.view!.fit(this.path);
      return;
    }
    if (this.liveZoom) this.map!.setZoom(this.liveZoom);
    this.liveZoom = undefined;
    this.setCenter(center);
  }

  private showTrip(rows: readonly TripRow[], marker: VehiclePopup): void {
    this.clearPath();
    this.clearAnchors();
    this.trip = createTripPolyline(rows, this.speedLimit, this.map!);
    this.path = rows.map(([latitude, longitude]) => ({ latitude, longitude }));
    this.anchors = markTripEnds(rows, this.map!);
    this.zoomAutomatically(marker);
  }

  private followPhone(position: GeoPoint): void {
    // What an earlier look left behind is no place to set out from.
    if (this.phoneState() !== 'found') return;
    this.phone.moveTo(position);
    if (this.isFindYouCar && !this.route.isAsked) this.findCar(this.vehicle());
  }
}

function markerOf(vehicle: VehicleRecord): MapMarkerDTO {
  const { ll, vehicleId, vehicleDisplayName = '', vehicleNumber = '', equipmentType } = vehicle;
  return {
    id: vehicleId,
    label: `${vehicleDisplayName} ( ${vehicleNumber})`,
    latitude: toNumber(ll?.latitude),
    longitude: toNumber(ll?.longitude),
    course: toNumber(ll?.course),
    speedKPH: ll?.speedKPH ?? 0,
    timestamp: ll?.deviceTime,
    equipmentType,
  };
}
