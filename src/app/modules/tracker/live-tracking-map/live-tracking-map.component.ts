import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { Subscription, from, switchMap, tap } from 'rxjs';

import { environment } from '../../../../environments/environment';
import { type GeoMap, type Marker, type Polyline, loadMaps } from '../../../../platform/maps';
import type { GeoPoint, LivePosition, MapMarkerDTO, TripRow, VehicleRecord } from '../../../entity';
import { ApplicationMapManagerService, toNumber } from '../../../utils';
import { ApplicationBackendService } from '../../backend/services';
import { LoadStateComponent, latest } from '../../ui-components';
import { addMapButtons } from '../map-buttons';
import type { PlacedOverlay } from '../overlays/placed-overlay';
import type { VehiclePopup } from '../overlays/vehicle-popup';
import { phoneMarker, watchPhone } from '../phone';
import { isPlace, toLatLng } from '../places';
import { markTripEnds } from '../trip-ends';
import { VehicleMapHelperService } from '../vehicle-map-helper.service';
import { movingStatus, vehicleIcon } from '../vehicle-state';
import { WalkingRoute } from './walking-route';

/** The map of the current build with the vehicle's marker on it. */
export interface CurrentMap {
  map: GeoMap;
  marker: VehiclePopup;
}

/** A position that is being shown keeps others away for this long, or until the marker is there. */
const BUSY_MS = 1000;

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
export class LiveTrackingMapComponent {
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

  private readonly helper = new VehicleMapHelperService();
  private map?: GeoMap;
  private marker?: VehiclePopup;
  private liveTrackingPath?: Polyline;
  /** What the view follows: the vehicle, or the phone on its way to the vehicle. */
  private center?: GeoPoint;
  private autoZoomEnabled = true;
  /** Before a trip or a way on foot wanted to be seen as a whole. */
  private liveZoom?: number;
  /** Ends with the map of the current build. */
  private build = new Subscription();

  private path: GeoPoint[] = [];
  private trip: Polyline[] = [];
  private anchors: PlacedOverlay[] = [];

  private isFindYouCar = false;
  private phone?: GeoPoint;
  private currentLocationMarker?: Marker;
  private stopWatch: () => void = () => undefined;
  private readonly route = new WalkingRoute();

  private readonly vehicleMoves = new Busy(BUSY_MS);
  private readonly phoneMoves = new Busy(BUSY_MS);

  constructor() {
    this.styles.ask();
    inject(DestroyRef).onDestroy(() => this.endBuild());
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
    if (!on) this.stopWatch();
  }

  /** Draws the way from the phone to the vehicle; before the phone's place is known, nothing. */
  findCar(vehicle: VehicleRecord): void {
    if (!this.map || !this.phone || !vehicle.ll?.latitude) return;
    this.isFindYouCar = true;
    this.liveZoom ??= this.map.getZoom();
    this.route.draw(this.map, this.phone, vehicle);
  }

  /** Moves the view there while Auto Zoom is on. */
  setCenter(point: GeoPoint): void {
    if (this.map && this.autoZoomEnabled) this.helper.setCenter(this.map, point);
  }

  private buildMap(rules?: object[]): void {
    this.endBuild();
    const vehicle = this.vehicle();
    this.center = vehicle.ll;
    const area = document.createElement('div');
    area.className = 'real-map-div';
    area.style.height = '100%';
    this.container().nativeElement.replaceChildren(area);

    const map = this.helper.generateMap(area, { center: vehicle.ll, zoom: 16 }, rules);
    map.setOptions({ minZoom: 3, maxZoom: 20 });
    addMapButtons(map, {
      isAutoZoom: this.autoZoomEnabled,
      autoZoom: (on) => (this.autoZoomEnabled = on),
      resetMap: () => {
        this.resetMap.emit();
        this.buildMap(rules);
      },
    });
    this.map = map;
    this.marker = this.helper.addMarker(map, markerOf(vehicle));
    const start = this.marker.getPosition();
    this.liveTrackingPath = this.helper.setPathWithoutArrow(map, [[start.lat(), start.lng()]]);
    this.currentMap.emit({ map, marker: this.marker });

    const { mapManager } = this;
    this.build = new Subscription(() => this.stopWatch());
    this.stopWatch = watchPhone((position) => this.phoneFound(position));
    this.build.add(mapManager.getCurrentLocation().subscribe((at) => this.followVehicle(at)));
    this.build.add(mapManager.getFindYourCarLocation().subscribe((at) => this.followPhone(at)));
    this.build.add(mapManager.getTrip().subscribe((rows) => this.showTrip(rows)));
  }

  private endBuild(): void {
    this.build.unsubscribe();
    this.route.remove();
    this.clearPath();
    this.clearAnchors();
    this.currentLocationMarker = undefined;
    this.liveZoom = undefined;
  }

  private followVehicle(position: LivePosition): void {
    if (this.vehicleMoves.isBusy || !isPlace(toLatLng(position))) return;
    this.center = position;
    this.zoomAutomatically();
    const { course, speed, equipmentType } = position;
    const icon = vehicleIcon(equipmentType, movingStatus(speed));
    const done = this.vehicleMoves.start();
    this.helper.moveMarker(this.map!, this.marker!, position, course, done, icon);
    this.liveTrackingPath!.getPath().insertAt(0, this.helper.getLatLng(position));
  }

  private zoomAutomatically(): void {
    if (!this.autoZoomEnabled || !this.center) return;
    if (this.path.length) {
      this.liveZoom ??= this.map!.getZoom();
      this.helper.autoZoom(this.map!, [...this.path, this.center]);
      return;
    }
    if (this.liveZoom) this.map!.setZoom(this.liveZoom);
    this.liveZoom = undefined;
    this.helper.setCenter(this.map!, this.center);
  }

  private showTrip(rows: readonly TripRow[]): void {
    this.clearPath();
    this.clearAnchors();
    this.trip = this.helper.createTripPolyline(rows, this.speedLimit, this.map!);
    this.path = rows.map(([latitude, longitude]) => ({ latitude, longitude }));
    this.anchors = markTripEnds(rows, this.map!, this.helper);
    this.zoomAutomatically();
  }

  private phoneFound(position: GeoPoint): void {
    this.phone ??= position;
    this.currentLocationMarker ??= phoneMarker(this.map!, position);
    this.mapManager.setFindYourCarLocation(position);
  }

  private followPhone(position: GeoPoint): void {
    if (!this.isFindYouCar || this.phoneMoves.isBusy) return;
    this.center = this.phone = position;
    this.currentLocationMarker ??= phoneMarker(this.map!, position);
    if (!this.route.isAsked) this.findCar(this.vehicle());
    const done = this.phoneMoves.start();
    this.helper.moveMarker(this.map!, this.currentLocationMarker, position, 0, done);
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

/** Says whether something is under way: until it is done, or a given time has passed. */
class Busy {
  isBusy = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly longestMs: number) {}

  /** Returns what ends it. */
  start(): () => void {
    clearTimeout(this.timer);
    this.isBusy = true;
    const end = () => {
      this.isBusy = false;
    };
    this.timer = setTimeout(end, this.longestMs);
    return end;
  }
}
