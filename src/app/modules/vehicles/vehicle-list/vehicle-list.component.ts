/*
 * Lists the fleet beside its map and opens the live view for one vehicle. The rows, paging and
 * filters live in FleetList and the parking switches in ParkingFences, both created with this
 * screen; here they are tied to the search box, the messages about added or changed vehicles and
 * the commands of the tiles. A vehicle gets into the live view directly, after a check that it is
 * on a route, or because the address names it. The last two share one subscription, so a newer
 * choice ends an older check.
 */
import { DatePipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ErrorHandler,
  computed,
  inject,
  inputBinding,
  outputBinding,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import {
  EMPTY,
  type Observable,
  type Subscription,
  catchError,
  concatMap,
  defaultIfEmpty,
  filter,
  finalize,
  map,
  take,
} from 'rxjs';

import { environment } from '../../../../environments/environment';
import { loadMaps } from '../../../../platform/maps/platform';
import { GenerateViewComponent } from '../../../core/framework-core';
import type { Id, RoleKey, VehicleRecord } from '../../../entity';
import {
  ApplicationLayoutService,
  NotificationUtilService,
  UserService,
  whenIdle,
} from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { DeviceManagerService, VehicleManagerService, soundVehicle } from '../../backend/services';
import { SharingMessageService } from '../../sharing';
import type { VehicleStatusKey } from '../../tracker/vehicle-state';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';
import { PagerComponent } from '../../ui-components/pager/pager.component';
import { gradually } from '../../ui-components/gradually';
import { addVehicleButton } from '../add-vehicle-button';
import { VehicleStatusPipe } from '../pipes/vehicle-status.pipe';
import { LastLocationMqttBrokerService } from '../last-location-mqtt-broker/last-location-mqtt-broker.service';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { STATUS_LOOKS } from '../status-looks';
import { VehicleTileComponent } from '../vehicle-tile/vehicle-tile.component';
import { FleetList, type FleetRow, type StatusFilter } from './fleet-list';
import { ParkingFences } from './parking-fences';

const STATUSES: VehicleStatusKey[] = ['moving', 'idle', 'stopped', 'no-data'];

/** The home screen: all vehicles beside their map, and any one of them live. */
@Component({
  selector: 'app-vehicle-list',
  imports: [
    DatePipe,
    FormsModule,
    GenerateViewComponent,
    LoadStateComponent,
    PagerComponent,
    VehicleStatusPipe,
    VehicleTileComponent,
  ],
  providers: [ParkingFences, FleetList],
  templateUrl: './vehicle-list.component.html',
  styleUrl: './vehicle-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleListComponent {
  protected readonly fleet = inject(FleetList);
  protected readonly rows = gradually(this.fleet.rows);
  protected readonly fences = inject(ParkingFences);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly devices = inject(DeviceManagerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly stateResolver = inject(StateDataResolverService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sharing = inject(SharingMessageService);
  private readonly errorHandler = inject(ErrorHandler);

  /**
   * All is a filter and no state of a vehicle, so it has no entry in STATUS_LOOKS and gets its
   * look here.
   */
  protected readonly legend = [
    { status: 'all' as StatusFilter, label: 'All', color: null, icon: '' },
    ...STATUSES.map((status) => ({ status, ...STATUS_LOOKS[status] })),
  ];
  protected readonly looks = STATUS_LOOKS;
  /**
   * Starts with the last search, because the place is kept outside this screen and may come from
   * an earlier visit.
   */
  protected readonly searchText = signal(this.fleet.place().searchText);
  protected readonly loading = { state: this.fleet.answers.state, retry: () => this.retry() };

  private readonly roleList = inject(UserService).getRoles;
  protected readonly roles = computed<ReadonlySet<RoleKey>>(() => new Set(this.roleList()));

  /** The vehicle that is followed live. */
  protected readonly vehicle = signal<FleetRow | undefined>(undefined);
  /**
   * The signal itself is bound, not its value, so the view gets another vehicle as an input and
   * need not be created anew.
   */
  protected readonly liveView = [
    inputBinding('row', this.vehicle),
    outputBinding('closed', () => this.closeLiveTrackingModal()),
  ];
  private statusCheck?: Subscription;
  /** The vehicle of which the server is asked whether it is on a route. */
  protected readonly checked = signal<FleetRow | undefined>(undefined);

  constructor() {
    addVehicleButton();
    this.fleet.loadAsset();
    const messages = inject(VehicleMessageBrokerService);
    messages.onAdded(() => {
      // What is being typed was not searched for yet.
      const isSought = this.searchText().trim() === this.fleet.sought();
      // After a search for bus, a box with 'bus ' is emptied, while one with 'busy' keeps its
      // text.
      if (isSought) this.searchText.set('');
      this.fleet.reload();
    });
    // The message service is provided in root and outlives this screen. Without the end on
    // destroy, a screen that was left would go on reloading.
    messages
      .getReloadVehicleList()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.fleet.reload());

    const handedOver = this.stateResolver.getCurrentId('vehicleId');
    if (handedOver) this.followHandedOver(handedOver);

    // Injected now, since inject no longer works in the callbacks below, which run later.
    const broker = inject(LastLocationMqttBrokerService);
    // The likely next step is to follow one of them, and what that needs is large.
    toObservable(this.fleet.answers.state)
      .pipe(
        filter((state) => state === 'loaded'),
        take(1),
        takeUntilDestroyed(),
      )
      .subscribe(() =>
        whenIdle(() => {
          broker.fetchAhead();
          // Loading ahead is a bonus that nothing here waits for, so a failure is dropped rather
          // than left as an unhandled rejection.
          loadMaps(environment.maps).catch(() => undefined);
          import('../live-tracking-view/live-tracking-view.component').catch(() => undefined);
        }),
      );
    // An answer that arrives after leaving must not open a live view or show a toast. The broker
    // isn't provided by this screen, so its connections don't end by themselves.
    inject(DestroyRef).onDestroy(() => {
      this.statusCheck?.unsubscribe();
      broker.removeAllConnections();
    });
  }

  /** After a failed search it is one for what stands in the box by now. */
  protected retry(): void {
    const searchText = this.searchText().trim();
    const { answers, place, sought } = this.fleet;
    // If the search for b failed and the box now says bus, bus is searched from the first page; an
    // emptied box asks for the whole list. In other cases the place stays, with its page.
    if (answers.state() === 'failed' && sought() && sought() !== searchText) {
      place.set({ page: 0, searchText, status: 'all' });
    }
    this.fleet.loadAsset();
  }

  /** The vehicle that the address names is read anew: another user may have opened it. */
  private followHandedOver(vehicleId: Id): void {
    // The vehicle comes as a list, of which the first is taken. An empty list ends the chain
    // without a value, and no live view opens.
    this.statusCheck = this.vehicles
      .fetchOneVehicle(vehicleId)
      .pipe(
        concatMap((found) => found.slice(0, 1)),
        concatMap((vehicle) => this.vehicles.withLocation(vehicle)),
        concatMap((vehicle) => this.withPicture(vehicle)),
      )
      .subscribe({
        // This vehicle gets a signal of its own: live changes to it don't reach a row of the list.
        next: (vehicle) => this.openLiveTrackingModal(signal(soundVehicle(vehicle))),
        error: (error) => this.errorHandler.handleError(error),
      });
  }

  /** Its device tells what the vehicle looks like on the map. Without an answer it is a car. */
  private withPicture(vehicle: VehicleRecord): Observable<VehicleRecord> {
    const device = vehicle.deviceId ? this.devices.fetchOne(vehicle.deviceId) : EMPTY;
    // The order matters: a failure first becomes an empty stream, then an empty list, which leaves
    // equipmentType undefined. Without the default, a vehicle with no device would emit nothing
    // and never be followed.
    return device.pipe(
      catchError(() => EMPTY),
      defaultIfEmpty([]),
      map(([found]) => ({ ...vehicle, equipmentType: found?.equipmentType })),
    );
  }

  /** Follows a vehicle at once. */
  protected openLiveTrackingModal(row: FleetRow): void {
    // Otherwise a slower answer to an earlier check could replace the vehicle just chosen.
    this.statusCheck?.unsubscribe();
    this.vehicle.set(row);
  }

  /** Follows a vehicle if it is on its way along a route. */
  protected liveTrackingModal(row: FleetRow): void {
    // This has to come before the next line: ending the old check runs its finalize, which clears
    // checked and would wipe out the new row.
    this.statusCheck?.unsubscribe();
    this.checked.set(row);
    this.statusCheck = this.vehicles
      .fetchLiveTrackingStatus(row().vehicleId!)
      .pipe(finalize(() => this.checked.set(undefined)))
      .subscribe({
        next: (status) => {
          // An answer without a status counts as no active route.
          if (status?.isLiveTracking) this.openLiveTrackingModal(row);
          else
            this.toasts.uiInfo({ summary: 'Live Tracking', detail: 'No Active Route Available' });
        },
        error: (error) => this.errorHandler.handleError(error),
      });
  }

  protected closeLiveTrackingModal(): void {
    this.vehicle.set(undefined);
  }

  protected share({ vehicleId, deviceId }: VehicleRecord): void {
    // Compared with null and undefined rather than by truthiness, so an id of 0 counts as a
    // device.
    if (deviceId === null || deviceId === undefined) {
      const detail = 'There is no device attached to this vehicle';
      this.toasts.uiInfo({ summary: 'Alert', detail });
      return;
    }
    // The flap is opened by name and is passed no vehicle, so the sharing service is told first.
    this.sharing.setVehicle(vehicleId!);
    this.layout.openFlap('ShareVehicleComponent');
  }

  protected addVehicle(): void {
    this.layout.openFlap('AddVehicleComponent');
  }

  protected editVehicle(vehicleId: Id): void {
    this.stateResolver.gotoState('edit-vehicles', { vehicleId });
  }
}
