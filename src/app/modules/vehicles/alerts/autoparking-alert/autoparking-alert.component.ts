/*
 * Shows and changes the automatic parking fence of one vehicle. The state is read from the fences
 * of its device, and each flip of the switch enters a queue that sends one command at a time.
 * Three values decide what is shown: what the service confirmed, what the user wants while
 * commands are under way, and whether a confirmation is newer than the last reading. When the
 * queue has run empty, the switch falls back to the confirmed state, so a refused command undoes
 * itself on the screen.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { EMPTY, type Observable, Subject, catchError, concatMap, finalize, tap } from 'rxjs';

import type { ServiceError, VehicleRecord } from '../../../../entity';
import { NotificationUtilService } from '../../../../utils';
import {
  DeviceManagerService,
  GeofenceManagerService,
  VehicleManagerService,
} from '../../../backend/services';
import { fencesOfDevice } from '../../../geofence';
import {
  LoadStateComponent,
  OldNoticeComponent,
  SwitchDirective,
  afterCommands,
  latest,
} from '../../../ui-components';
import { VehicleMessageBrokerService } from '../../vehicle-message-broker.service';

/** Whether the vehicle gets a fence around it by itself wherever it parks. */
@Component({
  selector: 'vk-autoparking-alert',
  imports: [LoadStateComponent, OldNoticeComponent, SwitchDirective],
  template: `
    @if (fences.isUnanswered() && !isKnown()) {
      <vk-load-state failed="Auto parking could not be loaded." [of]="fences" />
    } @else {
      @if (!isKnown()) {
        <vk-old-notice [of]="fences" />
      }
      <label class="setting">
        <span>Auto Parking</span>
        <input
          type="checkbox"
          vkSwitch
          [value]="isAutoParking()"
          (onVkChange)="updateAutoParking($event)"
        />
      </label>
    }
  `,
  styleUrl: '../setting-rows.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AutoParkingAlertComponent implements OnInit {
  private readonly devices = inject(DeviceManagerService);
  private readonly client = inject(GeofenceManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly messages = inject(VehicleMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);

  readonly vehicle = input.required<VehicleRecord>();

  protected readonly fences = latest(
    () => fencesOfDevice(this.devices, this.vehicle().deviceId!),
    afterCommands,
  );
  /** As the service last confirmed it. */
  private readonly confirmed = linkedSignal(
    () =>
      !!this.fences.value()?.find(({ geofenceType }) => geofenceType === 'parking')?.autoParking,
  );
  /** It was confirmed after the last reading, so that it holds without another one. */
  protected readonly isKnown = linkedSignal({
    source: this.fences.value,
    // A new reading sets this back to false, since from then on the reading itself tells the
    // state.
    computation: () => false,
  });
  /** As the user set it, while the service hasn't answered yet. */
  private readonly wanted = signal<boolean | null>(null);
  /**
   * It has to be `??`: a wanted false must win over a confirmed true, which `||` would show
   * instead.
   */
  protected readonly isAutoParking = computed(() => this.wanted() ?? this.confirmed());
  private readonly control = viewChild(SwitchDirective);
  private readonly flips = new Subject<boolean>();
  /**
   * How many flips are queued or under way. Three quick clicks make it 3, and only the end of the
   * last one brings it to 0.
   */
  private waiting = 0;

  constructor() {
    // Quick flips go out one after the other, so that the last one counts.
    this.flips.pipe(concatMap((isOn) => this.send(isOn))).subscribe();
  }

  ngOnInit(): void {
    // A required input can't be read in the constructor yet, and the request needs the vehicle's
    // device.
    this.fences.ask();
  }

  protected updateAutoParking(isOn: boolean): void {
    // Counted before the flip is passed on. A command that ended at once would otherwise bring the
    // count to -1, and `wanted` would never be cleared.
    this.waiting++;
    this.wanted.set(isOn);
    this.flips.next(isOn);
  }

  private send(isOn: boolean): Observable<unknown> {
    // This runs when the flip's turn comes, so the vehicle is read then and not at the click.
    const request = this.vehicles.onDevice(this.vehicle(), (now) =>
      this.client.updateAutoParking(now, isOn),
    );
    return request.pipe(
      tap(() => {
        this.confirmed.set(isOn);
        this.isKnown.set(true);
        this.messages.reloadVehicleList();
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Vehicle updated successfully' });
      }),
      catchError((error: ServiceError) => {
        // After a plain refusal the confirmed state still holds. With an unknown outcome it may
        // not, so the notice about old data may show again.
        if (error.isOutcomeUnknown) this.isKnown.set(false);
        this.errorHandler.handleError(error);
        // An error that got through would end the subscription in the constructor, and later flips
        // would no longer be sent.
        return EMPTY;
      }),
      finalize(() => {
        // Runs after success and failure alike. While other flips wait, the switch stays where the
        // user left it.
        if (--this.waiting) return;
        this.wanted.set(null);
        // If the wanted value came and went between two change detections, the binding saw no
        // change, though the click has moved the checkbox. The control may also be gone from the
        // view.
        this.control()?.revert();
      }),
    );
  }
}
