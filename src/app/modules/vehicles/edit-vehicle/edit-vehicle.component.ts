import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { concatMap, interval } from 'rxjs';

import { FormBuilderService } from '../../../core/formbuilder';
import type { DeviceRecord, Id, VehicleRecord } from '../../../entity';
import { StateDataResolverService } from '../../../utils/view-state';
import { DeviceManagerService, VehicleManagerService } from '../../backend/services';
import { ToolbarUtil } from '../../common';
import {
  type Column,
  DataTableComponent,
  LoadStateComponent,
  ShowAuthedDirective,
  afterCommands,
  latest,
  storedRecord,
} from '../../ui-components';
import { VEHICLE_FORM, valuesOf } from '../vehicle-form';
import { vehicleModels } from '../vehicle-models';
import { AutoParkingAlertComponent } from '../alerts/autoparking-alert/autoparking-alert.component';
import { MobilizerAlertComponent } from '../alerts/mobilizer-alert/mobilizer-alert.component';
import { RouteGeofenceAlertComponent } from '../alerts/route-geofence-alert/route-geofence-alert.component';
import { VehicleAlertComponent } from '../alerts/vehicle-alert/vehicle-alert.component';
import { VehicleRouteMappingComponent } from '../vehicle-route-mapping/vehicle-route-mapping.component';
import { VehicleDetailsComponent } from './vehicle-details.component';

const REFRESH_MS = 30_000;

/** All about one vehicle: a card for each thing that the user may see or change. */
@Component({
  selector: 'vk-edit-vehicle',
  imports: [
    AutoParkingAlertComponent,
    DataTableComponent,
    LoadStateComponent,
    MobilizerAlertComponent,
    NgTemplateOutlet,
    RouteGeofenceAlertComponent,
    ShowAuthedDirective,
    VehicleAlertComponent,
    VehicleDetailsComponent,
    VehicleRouteMappingComponent,
  ],
  templateUrl: './edit-vehicle.component.html',
  styleUrl: './edit-vehicle.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditVehicleComponent {
  private readonly client = inject(VehicleManagerService);
  private readonly devices = inject(DeviceManagerService);
  private readonly views = inject(StateDataResolverService);

  protected readonly vehicleForm = inject(FormBuilderService).build(VEHICLE_FORM);
  protected readonly models = vehicleModels();
  protected readonly vehicle = storedRecord({
    form: this.vehicleForm,
    read: (vehicleId: Id) => this.client.fetchOneVehicle(vehicleId),
    values: valuesOf,
  });
  protected readonly mappedDevice = latest(
    (deviceId: Id) => this.devices.fetchOne(deviceId).pipe(concatMap((found) => found.slice(0, 1))),
    afterCommands,
  );
  protected readonly deviceColumns: Column<DeviceRecord>[] = [
    { header: 'Device Name', text: ({ name }) => name },
    { header: 'IMEI', text: ({ imei }) => imei },
    { header: 'Sim Number', text: ({ simNumber }) => simNumber },
    { header: 'Mobile Number', text: ({ mobileNumber }) => mobileNumber },
  ];
  /** A confirmed engine command may be stored a little later: until then no reading counts. */
  private confirmedUntil = 0;
  /** The engine command that holds; null when the device could not be read. */
  protected readonly mobilizer = linkedSignal<DeviceRecord | undefined, string | null>({
    source: this.mappedDevice.value,
    computation: (device, last) => {
      if (last && performance.now() < this.confirmedUntil) return last.value;
      return device ? (device.immobilizer ?? '') : null;
    },
  });
  /** What the cards are for. Another device, which the vehicle may have by now, is none of theirs. */
  protected readonly opened = signal<VehicleRecord | undefined>(undefined);
  /** Without a vehicle there is nothing to show, whatever the reason. */
  protected readonly loading = {
    state: computed(() =>
      ['loading', 'loaded'].includes(this.vehicle.state()) ? 'loading' : 'failed',
    ),
    retry: () => this.loadAsset(),
  };

  constructor() {
    this.loadAsset();
    // Who finds the engine stopped by a colleague has to be able to start it.
    interval(REFRESH_MS)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.mappedDevice.value() && this.mappedDevice.refresh());
    inject(ToolbarUtil).addItemAtFirstIndex({
      label: 'Dashboard',
      icon: 'fa-arrow-circle-left',
      type: 'link',
      link: '/vehicles',
    });
  }

  /** An unknown outcome, null, is looked up at once. */
  protected holdMobilizer(command: string | null): void {
    this.confirmedUntil = command === null ? 0 : performance.now() + REFRESH_MS;
  }

  /** The cards are made when all that they share is known, or known to be missing. */
  private loadAsset(): void {
    this.vehicle.ask(this.views.getCurrentId('vehicleId')).subscribe({
      complete: () => {
        const vehicle = this.vehicle.value();
        if (!vehicle) return;
        const { deviceId = null } = vehicle;
        const open = () => this.opened.set(vehicle);
        if (deviceId === null) open();
        else this.mappedDevice.ask(deviceId).subscribe({ complete: open });
      },
    });
  }
}
