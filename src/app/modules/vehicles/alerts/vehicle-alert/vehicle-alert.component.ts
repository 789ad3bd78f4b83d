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
import { concatMap, finalize } from 'rxjs';

import type { AlertTemplate, Id } from '../../../../entity';
import { NotificationUtilService, UserService } from '../../../../utils';
import { AlertManagerService } from '../../../backend/services';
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
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();
  private readonly roles = inject(UserService).getRoles;
  private readonly isReading = signal(false);

  /** Counts as it is when the card is made. */
  readonly deviceId = input.required<Id>();

  protected readonly stored = latest(() =>
    this.client.fetchAll(this.deviceId()).pipe(
      concatMap(({ records }) => records.slice(0, 1)),
      finalize(() => this.isReading.set(false)),
    ),
  );
  /** As the user left it, until the service answers with a record. */
  protected readonly template = linkedSignal<AlertTemplate | undefined, AlertTemplate>({
    source: this.stored.value,
    computation: (record, shown) => record ?? shown?.value ?? DEFAULTS,
  });

  protected readonly rows = computed(() =>
    ALERT_ROWS.filter(({ role }) => !role || this.roles()?.includes(role)),
  );
  protected readonly channels = CHANNELS;
  protected readonly isChanged = signal(false);
  /** The limits that are out of their range, as far as they were looked at. */
  protected readonly outside = signal<readonly Limit[]>([]);
  protected readonly isSubmitting = computed(() => this.sending.isSubmitting() || this.isReading());
  protected readonly canUpdate = computed(
    () =>
      this.isChanged() &&
      !this.outside().some((limit) => limit === SPEED || this.template()[limit.key] === null),
  );

  ngOnInit(): void {
    this.stored.ask();
  }

  protected change<Key extends keyof AlertTemplate>(key: Key, value: AlertTemplate[Key]): void {
    this.template.update((template) => ({ ...template, [key]: value }));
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
    const isNew = this.stored.state() === 'empty';
    const request = isNew
      ? this.client.save(this.deviceId(), this.template()).pipe(finalize(() => this.readAgain()))
      : this.client.update(this.deviceId(), this.template());
    this.sending.submit(request, () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Alerts Updated' }),
    );
  }

  private check(limit: Limit): void {
    const others = this.outside().filter((other) => other !== limit);
    const isFine = isWithin(limit, this.template()[limit.key]);
    this.outside.set(isFine ? others : [...others, limit]);
  }

  /** Settings that exist are never created again, so what the service holds must be known. */
  private readAgain(): void {
    this.isReading.set(true);
    this.stored.refresh();
  }
}
