/*
 * Switches one vehicle between following it live, replaying a day and finding it on foot.
 * LiveFollow writes new positions into the row and onto the map, and the view's signals derive
 * from that row. A fetched trip goes to the map manager and to the player, whose marker is tied to
 * the map once that has reported itself. Whatever leaves a mode has to end its sources, the live
 * subscriptions or the trip request, or their late results would reach the next mode.
 */
import { DatePipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { type Subscription, finalize } from 'rxjs';

import type { EnvelopeError, TripRow, TripTrace, VehicleRecord } from '../../../entity';
import {
  ApplicationMapManagerService,
  NotificationUtilService,
  closedByBack,
  serverNow,
  today,
} from '../../../utils';
import { VehicleManagerService } from '../../backend/services';
import {
  type CurrentMap,
  LiveTrackingMapComponent,
} from '../../tracker/live-tracking-map/live-tracking-map.component';
import { isPlace, toLatLng } from '../../tracker/places';
import { TripPlayer, tripPoints } from '../../tracker/trip-player';
import { replayMarker } from '../../tracker/replay-marker';
import { LayerDirective } from '../../ui-components/directives/layer.directive';
import { LastLocationMqttBrokerService } from '../last-location-mqtt-broker/last-location-mqtt-broker.service';
import type { FleetRow } from '../vehicle-list/fleet-list';
import { BatteryPackComponent } from './battery-pack.component';
import { LiveFollow } from './live-follow';
import { LiveReadingsComponent } from './live-readings.component';
import { TripControlsComponent } from './trip-controls.component';

/** What the view shows: the vehicle now, a day of it, or the way to it on foot. */
type Mode = 'live' | 'trip' | 'find';

/** One vehicle over the whole window: live, and any day of it once more. */
@Component({
  selector: 'vk-live-tracking-view',
  imports: [
    BatteryPackComponent,
    DatePipe,
    LayerDirective,
    LiveReadingsComponent,
    LiveTrackingMapComponent,
    TripControlsComponent,
  ],
  providers: [LiveFollow],
  templateUrl: './live-tracking-view.component.html',
  styleUrl: './live-tracking-view.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveTrackingViewComponent implements OnInit {
  private readonly vehicles = inject(VehicleManagerService);
  private readonly mapManager = inject(ApplicationMapManagerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly follow = inject(LiveFollow);
  protected readonly broker = inject(LastLocationMqttBrokerService);

  readonly row = input.required<FleetRow>();
  readonly closed = output<void>();

  protected readonly vehicle = computed(() => this.row()());
  /** It may have lost its satellites since: the map still shows where it was. */
  protected readonly hasPlace = linkedSignal<VehicleRecord, boolean>({
    source: this.vehicle,
    // The former value comes first, so once a valid place was seen this stays true, even when a
    // later record has no usable coordinates.
    computation: ({ ll }, before) => !!before?.value || (!!ll && isPlace(toLatLng(ll))),
  });
  protected readonly mode = signal<Mode>('live');
  protected readonly player = new TripPlayer();
  protected readonly close = closedByBack(() => this.closed.emit());
  /** A day's trip is being fetched. */
  protected readonly microLoader = signal(false);
  /**
   * Tells a failed request from a day without a trip. It keeps its value while the next request
   * runs and changes with the answer.
   */
  protected readonly isTripFailed = signal(false);
  protected readonly date = signal(new Date(serverNow()));
  protected readonly maxDate = today();

  protected readonly child = viewChild.required(LiveTrackingMapComponent);
  /**
   * Undefined until the map reports itself; up to then the replay marker gets no target.
   */
  private readonly shownMap = signal<CurrentMap | undefined>(undefined);
  private currentTrip: TripRow[] = [];
  private request?: Subscription;

  constructor() {
    replayMarker(
      this.player,
      computed(() => {
        const shown = this.shownMap();
        const { vehicleDisplayName = '', vehicleNumber = '', equipmentType } = this.vehicle();
        return (
          shown && {
            map: shown.map,
            standIn: shown.marker,
            label: `${vehicleDisplayName} (${vehicleNumber}) `,
            equipmentType,
            // The child is read when a point is centred, not in the constructor, where the
            // required view query would still throw.
            center: (point) => this.child().setCenter(point),
          }
        );
      }),
    );
    // LiveFollow is provided by this component and ends its own subscriptions on destroy; the
    // player and the request are left to do here.
    inject(DestroyRef).onDestroy(() => {
      this.player.stop();
      this.request?.unsubscribe();
    });
  }

  ngOnInit(): void {
    // The required input can't be read in the constructor yet.
    this.follow.enableLiveTracking(this.row());
  }

  /** Shows the trip of a day, without one that of today. */
  protected showHistory(day?: Date): void {
    const { deviceId } = this.vehicle();
    if (deviceId === null || deviceId === undefined) {
      const detail = 'There is no device attached to this vehicle';
      this.toasts.uiInfo({ summary: 'Alert', detail });
      return;
    }
    // Without a day the server's clock decides what today is, since this machine's may be wrong.
    const date = day ?? new Date(serverNow());
    this.date.set(date);
    // Has to come before the loader is switched on: ending the old request runs its finalize,
    // which sets the loader to false and would hide the new fetch.
    this.request?.unsubscribe();
    this.microLoader.set(true);
    this.request = this.vehicles
      .fetchCurrentTrip({ uniqueId: deviceId, date: date.getTime() })
      .pipe(finalize(() => this.microLoader.set(false)))
      .subscribe({
        next: (trip) => this.takeTrip(trip),
        error: ({ name }: EnvelopeError) => {
          // By this code the server says that there is none.
          const isNone = name === '405';
          // Name '405' gives false and a toast, another name gives true. Both end live following
          // and show an empty trip.
          this.isTripFailed.set(!isNone);
          this.follow.unsubscribeAll();
          this.mode.set('trip');
          this.drawTrip([]);
          if (isNone) this.toasts.uiInfo({ summary: 'Alert', detail: 'No Trip Found' });
        },
      });
  }

  protected onSelect(day: Date | null): void {
    // A field without a day gives null, which leaves the present trip as it is.
    if (!day) return;
    this.player.stop();
    this.showHistory(day);
  }

  /** Shows the way on foot from this phone to where the vehicle stands now. */
  protected findCar(): void {
    // An answer that came later would set the mode to trip and take the user out of the search.
    this.request?.unsubscribe();
    this.mode.set('find');
    this.child().setisFindYouCar(true);
    this.child().findCar(this.vehicle());
    this.follow.unsubscribeAll();
  }

  /** Back to the vehicle as it is now. */
  protected enableTracking(): void {
    this.request?.unsubscribe();
    this.mode.set('live');
    this.player.load([]);
    // Emptied so that a map reporting itself later isn't given the old trip by currentMap.
    this.currentTrip = [];
    const map = this.child();
    map.clearAnchors();
    map.clearPath();
    map.clearMap();
    map.setisFindYouCar(false);
    // Comes after the clearing, since it puts the known position on the map at once and a later
    // clearing could remove it.
    this.follow.enableLiveTracking(this.row());
  }

  protected currentMap(shown: CurrentMap): void {
    this.shownMap.set(shown);
    // The trip may have come before the map was there.
    if (this.currentTrip.length) this.mapManager.setTrip(this.currentTrip);
  }

  private takeTrip(trip: TripTrace<TripRow> | null): void {
    this.isTripFailed.set(false);
    // An answer of null and one without data both count as no rows, and the vehicle is then
    // followed live.
    const rows = trip?.data ?? [];
    if (rows.length) {
      this.child().speedLimit = trip!.speed;
      // Otherwise live positions would go on moving the vehicle on the map during the replay.
      this.follow.unsubscribeAll();
      this.mode.set('trip');
    } else {
      this.follow.enableLiveTracking(this.row());
    }
    // Also runs with no rows, so that the trip of the day before doesn't stay in the map manager
    // and the player.
    this.drawTrip(rows);
  }

  private drawTrip(rows: TripRow[]): void {
    // Kept for currentMap, which hands the rows over again when the map comes after the trip.
    this.currentTrip = rows;
    this.mapManager.setTrip(rows);
    this.player.load(tripPoints(rows));
  }
}
