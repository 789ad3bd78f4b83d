import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { type Observable, concatMap, defaultIfEmpty, map } from 'rxjs';

import type { AlertTemplate, Id, VehicleRecord } from '../../../../entity';
import { NotificationUtilService, UserService, watchChanges } from '../../../../utils';
import { AlertManagerService, VehicleManagerService } from '../../../backend/services';
import { DeviceGeofenceComponent } from '../../../geofence';
import {
  BusyButtonComponent,
  LoadStateComponent,
  SwitchDirective,
  latest,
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
  // What is changed while the settings are sent or read again would be lost.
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

  protected readonly stored = latest(
    () => this.read(this.vehicle().deviceId!),
    () => this.isTouched(),
  );
  private readonly known = linkedSignal<AlertTemplate>(() => this.stored.value() ?? DEFAULTS);
  /** What the user has set, until it is stored. */
  private readonly changes = signal<Partial<AlertTemplate>>({});
  private readonly isTouched = computed(() => Object.keys(this.changes()).length > 0);
  protected readonly template = computed(() => ({ ...this.known(), ...this.changes() }));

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

  constructor() {
    watchChanges(() => this.isTouched());
  }

  ngOnInit(): void {
    this.stored.ask();
  }

  protected change<Key extends keyof AlertTemplate>(key: Key, value: AlertTemplate[Key]): void {
    this.changes.update((changes) => ({ ...changes, [key]: value }));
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
    const request = this.vehicles.onDevice(this.vehicle(), ({ deviceId }) =>
      // Others set alerts too, also such as this user doesn't see.
      this.read(deviceId!).pipe(
        defaultIfEmpty(null),
        concatMap((now) => {
          const template = { ...(now ?? DEFAULTS), ...this.changes() };
          const sent = now
            ? this.client.update(deviceId!, template)
            : this.client.save(deviceId!, template);
          return sent.pipe(map(() => template));
        }),
      ),
    );
    this.sending.submit(request, (template) => {
      this.known.set(template);
      this.changes.set({});
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Alerts Updated' });
    });
  }

  private read(deviceId: Id): Observable<AlertTemplate> {
    return this.client.fetchAll(deviceId).pipe(concatMap(({ records }) => records.slice(0, 1)));
  }

  private check(limit: Limit): void {
    const others = this.outside().filter((other) => other !== limit);
    const isFine = isWithin(limit, this.template()[limit.key]);
    this.outside.set(isFine ? others : [...others, limit]);
  }
}
