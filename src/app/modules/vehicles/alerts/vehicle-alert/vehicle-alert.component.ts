import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule, NonNullableFormBuilder } from '@angular/forms';
import { concatMap, defaultIfEmpty, map } from 'rxjs';

import type { AlertTemplate, Id, VehicleRecord } from '../../../../entity';
import { NotificationUtilService, UserService } from '../../../../utils';
import { AlertManagerService, VehicleManagerService } from '../../../backend/services';
import { DeviceGeofenceComponent } from '../../../geofence';
import {
  BusyButtonComponent,
  LoadStateComponent,
  SwitchDirective,
  storedRecord,
  submission,
} from '../../../ui-components';
import { ALERT_ROWS, CHANNELS, DEFAULTS, type Limit, SPEED, isWithin } from './alert-rows';

/** Which alerts a device raises, and how they reach the user. */
@Component({
  selector: 'vk-vehicle-alert',
  imports: [
    BusyButtonComponent,
    DeviceGeofenceComponent,
    FormsModule,
    LoadStateComponent,
    SwitchDirective,
  ],
  templateUrl: './vehicle-alert.component.html',
  styleUrl: '../setting-rows.scss',
  // What is changed while the settings are sent would be lost.
  host: { '[inert]': 'isSubmitting()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleAlertComponent implements OnInit {
  private readonly client = inject(AlertManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();
  private readonly roles = inject(UserService).getRoles;

  /** Counts as it is when the card is made. */
  readonly vehicle = input.required<VehicleRecord>();

  private readonly settings = inject(NonNullableFormBuilder).group(DEFAULTS);
  protected readonly stored = storedRecord({
    form: this.settings,
    read: (deviceId: Id) =>
      this.client.fetchAll(deviceId).pipe(
        concatMap(({ records }) => records.slice(0, 1)),
        defaultIfEmpty(DEFAULTS),
      ),
    values: (template) => template,
  });
  protected readonly template = toSignal(
    this.settings.valueChanges.pipe(map(() => this.settings.getRawValue())),
    { initialValue: DEFAULTS },
  );

  protected readonly rows = computed(() =>
    ALERT_ROWS.filter(({ role }) => !role || this.roles()?.includes(role)),
  );
  protected readonly channels = CHANNELS;
  protected readonly isChanged = signal(false);
  /** The limits that are out of their range, as far as they were looked at. */
  protected readonly outside = signal<readonly Limit[]>([]);
  protected readonly isSubmitting = this.sending.isSubmitting;
  protected readonly canUpdate = computed(
    () =>
      this.isChanged() &&
      !this.outside().some(
        (limit) => limit === SPEED || !Number.isFinite(this.template()[limit.key]),
      ),
  );

  ngOnInit(): void {
    this.stored.ask(this.vehicle().deviceId!);
  }

  protected change<Key extends keyof AlertTemplate>(key: Key, value: AlertTemplate[Key]): void {
    this.settings.patchValue({ [key]: value });
    this.isChanged.set(true);
  }

  protected changeLimit(limit: Limit, value: number): void {
    this.change(limit.key, value);
    this.check(limit);
  }

  protected chooseChannel(key: string): void {
    this.change('notificationType', key);
    this.check(SPEED);
  }

  protected updateAlerts(): void {
    const request = this.stored.change('alerts', (settings, now) =>
      this.vehicles.onDevice(this.vehicle(), ({ deviceId }) => {
        const template = { ...now, ...settings };
        return now === DEFAULTS
          ? this.client.save(deviceId!, template)
          : this.client.update(deviceId!, template);
      }),
    );
    this.sending.submit(request, () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Alerts Updated' }),
    );
  }

  private check(limit: Limit): void {
    const others = this.outside().filter((other) => other !== limit);
    const isFine = isWithin(limit, this.template()[limit.key]);
    this.outside.set(isFine ? others : [...others, limit]);
  }
}
