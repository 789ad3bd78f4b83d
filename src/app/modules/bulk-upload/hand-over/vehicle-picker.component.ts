/*
 * Moves vehicles of one user between an offered and a chosen list, and sends the chosen ones as
 * the order described by the hand-over input. Loading locks the user field and fills the offered
 * list, shifting moves picks from one list to the other, and submitting opens a confirmation
 * before anything is sent. The two list signals are the shared state: loading, shifting and
 * clearing write them, and the order is read from them. A successful order clears everything for
 * the next one.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { type Observable, defaultIfEmpty, tap } from 'rxjs';

import { type Form, FormBuilderService } from '../../../core/formbuilder';
import type { Id, SubUser, UserProfile, VehicleRecord } from '../../../entity';
import { NotificationUtilService, nameOf } from '../../../utils';
import { VehicleManagerService } from '../../backend/services';
import { ownProfile, ownUsers } from '../../common';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  FieldComponent,
  ListBoxComponent,
  type LoadState,
  LoadStateComponent,
  dropGone,
  latest,
  submission,
} from '../../ui-components';
import { VehicleMessageBrokerService } from '../../vehicles';
import { type HandOver, move } from './hand-over';

/**
 * The vehicle fields are not required because they hold only what is marked in the list boxes at
 * the moment, and each shift empties them. What gets sent comes from the list signals.
 */
const HAND_OVER_FORM: Form<{
  fromUser: string;
  /** One user's id, or a list of them. */
  toUser: string | Id[];
  fromVehicles: Id[];
  toVehicles: Id[];
}> = {
  elements: [
    { key: 'fromUser', active: true, required: true },
    { key: 'toUser', active: true, required: true },
    { key: 'fromVehicles', active: true, required: false },
    { key: 'toVehicles', active: true, required: false },
  ],
};

/** Picks vehicles of a user, and who gets them. */
@Component({
  selector: 'vk-vehicle-picker',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    ListBoxComponent,
    LoadStateComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './vehicle-picker.component.html',
  styleUrl: './vehicle-picker.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehiclePickerComponent {
  private readonly client = inject(VehicleManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly messages = inject(VehicleMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();

  readonly handOver = input.required<HandOver>();

  protected readonly form = inject(FormBuilderService).build(HAND_OVER_FORM);
  protected readonly fromUser = toSignal(this.form.controls.fromUser.valueChanges, {
    initialValue: '',
  });
  private readonly toUser = toSignal(this.form.controls.toUser.valueChanges, { initialValue: '' });

  protected readonly profile = ownProfile();
  private readonly users = ownUsers();
  protected readonly myUsers = this.users.request;
  /**
   * Once some users are known, asking for them again does not count as loading.
   */
  protected readonly isLoading = computed(
    () =>
      !this.profile.value() || (!this.users.known().length && this.myUsers.state() === 'loading'),
  );
  /**
   * The signed-in user comes first as soon as the profile is there, so own vehicles can be picked
   * too.
   */
  protected readonly userList = computed(() => {
    const own = this.profile.value();
    return [...(own ? [getThisUserObj(own)] : []), ...this.users.known()].map((user) => ({
      value: user.userId,
      label: `${nameOf(user.profile)} - ${user.mobile ?? ''}`,
    }));
  });
  /** Nobody gives vehicles to himself. */
  protected readonly targets = computed(() => {
    const from = this.fromUser();
    return this.userList().map((user) => ({ ...user, isDisabled: String(user.value) === from }));
  });
  /**
   * The reverse of targets: receivers cannot be the source. The value may be one id or a list,
   * hence the flattening; ids are compared as text, so 7 and '7' are the same user.
   */
  protected readonly sources = computed(() => {
    const to = new Set([this.toUser()].flat().map(String));
    return this.userList().map((user) => ({ ...user, isDisabled: to.has(String(user.value)) }));
  });

  protected readonly fromVehicleList = signal<VehicleRecord[]>([]);
  protected readonly toVehicleList = signal<VehicleRecord[]>([]);
  protected readonly fromChoices = computed(() => this.fromVehicleList().map(choiceOf));
  protected readonly toChoices = computed(() => this.toVehicleList().map(choiceOf));
  protected readonly vehicles = latest((userId: string) =>
    this.client.fetchVehiclesForUser(userId).pipe(
      defaultIfEmpty([]),
      tap((vehicles) => {
        // Of those that are chosen already some may have gone.
        const chosen = this.toVehicleList().map(({ vehicleId }) => vehicleId!);
        // Chosen vehicles survive a repeated look-up only if the new answer still has them. With 2
        // and 5 chosen and an answer of 1, 2, 3, the offered list becomes 1, 3 and the chosen list
        // 2.
        const { from, to } = move(chosen, vehicles, []);
        this.fromVehicleList.set(from);
        this.toVehicleList.set(to);
      }),
    ),
  );
  /** Stays until the next look-up. */
  protected readonly noVehicleAdded = linkedSignal<LoadState, boolean>({
    source: this.vehicles.state,
    // An empty answer turns it on, idle keeps the last value, and any other state turns it off.
    computation: (state, last) => (state === 'idle' ? !!last?.value : state === 'empty'),
  });
  protected readonly isLocked = computed(() => this.vehicles.state() !== 'idle');
  protected readonly isSubmitting = this.sending.isSubmitting;
  protected readonly maySubmit = computed(() => {
    if (this.handOver().to === 'nobody') return true;
    return !!this.fromUser() && !!this.toUser()?.length && this.toVehicleList().length > 0;
  });

  constructor() {
    // The effect depends on the profile alone: untracked keeps signals that are read while asking
    // from starting it again.
    effect(() => {
      if (this.profile.value()) untracked(() => this.myUsers.ask());
    });
    // Gives no list before the profile is there, because the signed-in user would be missing from
    // it.
    const userIds = computed(
      () => this.profile.value() && this.userList().map(({ value }) => String(value)),
    );
    for (const user of [this.form.controls.fromUser, this.form.controls.toUser]) {
      dropGone(
        userIds,
        () => [user.value],
        () => user.setValue(''),
      );
    }
  }

  protected loadVehicleForUser(userId: string): void {
    // The second of two fast presses.
    if (this.isLocked()) return;
    // A disabled control is left out of the form's value, which is why send reads getRawValue
    // instead.
    this.form.controls.fromUser.disable();
    this.vehicles.ask(userId);
  }

  /**
   * With 1 and 3 marked in an offered list of 1, 2, 3, this leaves 2 there and puts 3, 1 on top of
   * the chosen list.
   */
  protected shiftRight(): void {
    const picked = this.form.controls.fromVehicles;
    const moved = move(picked.value || [], this.fromVehicleList(), this.toVehicleList());
    this.fromVehicleList.set(moved.from);
    this.toVehicleList.set(moved.to);
    // The marks are removed because those ids are no longer in the list they were marked in.
    picked.setValue([]);
  }

  protected shiftLeft(): void {
    const picked = this.form.controls.toVehicles;
    const moved = move(picked.value || [], this.toVehicleList(), this.fromVehicleList());
    this.toVehicleList.set(moved.from);
    this.fromVehicleList.set(moved.to);
    picked.setValue([]);
  }

  /**
   * Undoes a look-up and all shifting: the user field is unlocked and both lists are emptied. A
   * successful order ends here as well.
   */
  protected clearForm(): void {
    this.vehicles.clear();
    this.form.controls.fromUser.enable();
    this.form.reset();
    this.fromVehicleList.set([]);
    this.toVehicleList.set([]);
  }

  protected submit(): void {
    if (!this.maySubmit()) return;
    this.dialogs.confirm({
      content: `Do you want to ${this.handOver().verb} ${this.toVehicleList().length} Vehicle(s)`,
      cancel: 'cancel',
      style: 'warning',
      // Given as a function, so the form and the lists are read when the dialog runs it, not when
      // it opens.
      run: () => this.send(),
    });
  }

  private send(): Observable<never> {
    const { done, send } = this.handOver();
    const { fromUser, toUser } = this.form.getRawValue();
    // Collected once for both the request and the success message, so the message counts what was
    // sent.
    const vehicleIds = this.toVehicleList().map(({ vehicleId }) => String(vehicleId));
    // A single receiver is wrapped and a list stays flat: '7' gives ['7'], and [7, 8] stays [7,
    // 8].
    const order = { fromUserId: fromUser, toUsers: [toUser].flat(), vehicleIds };
    // Some of them may have gone since they were read.
    const readAnew = () => [this.vehicles, this.myUsers].forEach((list) => list.refresh());
    // The tap only looks on: the error still reaches the submission after both refreshes have been
    // started.
    const request = send(this.client, order).pipe(tap({ error: readAnew }));
    return this.sending.submit(request, () => {
      this.messages.reloadVehicleList();
      const detail = `${vehicleIds.length} vehicle(s) ${done}`;
      this.toasts.uiSuccess({ summary: 'Success', detail });
      this.clearForm();
    });
  }
}

const choiceOf = ({ vehicleId, vehicleDisplayName, vehicleNumber }: VehicleRecord) => ({
  value: vehicleId!,
  label: `${vehicleDisplayName ?? ''} - ${vehicleNumber ?? ''}`,
});

/** The signed-in user as one of the users to pick. */
function getThisUserObj({ userid, profile, mobile }: UserProfile): SubUser {
  // The profile spells its id userid, while the user list reads userId.
  return { userId: userid as string, profile, mobile };
}
