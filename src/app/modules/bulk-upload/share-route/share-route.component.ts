/*
 * Maps the accounts behind a school's students to one stop of a vehicle's route, or unmaps them.
 * Vehicle, route and stop are chosen in that order, and a new vehicle or route drops the choices
 * below it; the school is chosen separately. Once route, stop and school are all set, the accounts
 * already mapped are fetched and preselected. Sharing sends only the difference between that
 * answer and the selection, after a confirmation and a fresh look at the stop. Then the choices
 * are cleared and the lists asked for again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { defaultIfEmpty, finalize, map, tap } from 'rxjs';

import type { Id, RouteRecord, StoppagePoint, Student } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import {
  RouteManagerService,
  SchoolManagerService,
  VehicleManagerService,
  onStored,
} from '../../backend/services';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  FieldComponent,
  LoadStateComponent,
  SearchSelectComponent,
  latest,
  submission,
  vehicleList,
} from '../../ui-components';

/**
 * Means that nothing is chosen, in all four id signals. The methods below test for it before they
 * ask for anything that depends on a choice.
 */
const NONE = '-1';

/** Which students of a school board at a stop. */
@Component({
  selector: 'vk-share-route',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    SearchSelectComponent,
  ],
  templateUrl: './share-route.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareRouteComponent {
  private readonly routeClient = inject(RouteManagerService);
  private readonly schoolClient = inject(SchoolManagerService);
  private readonly vehicleClient = inject(VehicleManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();

  protected readonly vehicles = vehicleList();
  protected readonly schools = latest(() => this.schoolClient.fetchSchools());
  protected readonly isLoading = computed(
    () => this.vehicles.state() === 'loading' || this.schools.state() === 'loading',
  );

  protected readonly vehicleId = signal(NONE);
  protected readonly routeId = signal(NONE);
  protected readonly stoppageId = signal(NONE);
  protected readonly schoolId = signal(NONE);

  protected readonly routes = latest((vehicleId: Id) =>
    // A vehicle without routes is an answer too.
    this.vehicleClient.fetchRouteMapping(vehicleId).pipe(map((list) => ({ list }))),
  );
  protected readonly stoppingPoints = computed(() => this.stopsIn(this.routes.value()?.list));
  protected readonly isStopHidden = signal(false);

  protected readonly students = latest((schoolId: Id) =>
    this.schoolClient.fetchSchoolUsers(schoolId),
  );
  protected readonly choices = computed(() => {
    const ofSchool = this.students.value() ?? [];
    const known = new Set(ofSchool.map(({ userId }) => userId));
    // Whoever boards at the stop has a name, also if the school's list is missing.
    const others = this.mapped.value()?.students.filter(({ userId }) => !known.has(userId)) ?? [];
    // It is the parents' accounts that are mapped: brothers and sisters are one choice.
    const users = new Map<number, Student[]>();
    // Students of the school go in first, so the first of them decides the group. Two children
    // with account 12, in classes 3 and 5, become one choice with value 12 that carries both names
    // and stands under class 3.
    for (const student of [...ofSchool, ...others]) {
      const userId = Number(student.userId);
      users.set(userId, [...(users.get(userId) ?? []), student]);
    }
    return [...users].map(([value, children]) => ({
      value,
      label: children.map(nameOf).join(', '),
      group: children[0]!.studentClass,
    }));
  });
  /**
   * An empty stream becomes an empty list, so the selection is reset then too. Ids are turned into
   * numbers to match the values of the choices, and repeats are dropped: '12', '12', '15' give
   * [12, 15].
   */
  protected readonly mapped = latest(([routeId, stoppageId, schoolId]: [Id, Id, Id]) =>
    this.routeClient.fetchMappedUsers(routeId, stoppageId, schoolId).pipe(
      defaultIfEmpty([] as Student[]),
      map((students) => ({
        students,
        ids: [...new Set(students.map(({ userId }) => Number(userId)))],
      })),
      tap(({ ids }) => this.selected.reset(ids)),
    ),
  );
  /**
   * Declared after mapped, which is fine because mapped touches it only when an answer arrives.
   */
  protected readonly selected = new FormControl<number[]>([], { nonNullable: true });

  protected readonly maySubmit = computed(
    () => this.stoppingPoints().length > 0 && !this.isStopHidden(),
  );
  protected readonly isSubmitting = this.sending.isSubmitting;

  constructor() {
    this.schools.ask();
  }

  protected fetchVehicleRoutes(vehicleId: string): void {
    this.vehicleId.set(vehicleId);
    // Runs before the routes change, so no route, stop or mapping of the former vehicle stays
    // behind.
    this.chooseRoute(NONE);
    if (vehicleId === NONE) this.routes.clear();
    else this.routes.ask(vehicleId);
  }

  /**
   * The stop and the mapping belong to a route, so both are dropped whenever another one is
   * chosen.
   */
  protected chooseRoute(routeId: string): void {
    this.routeId.set(routeId);
    this.isStopHidden.set(false);
    this.stoppageId.set(NONE);
    this.mapped.clear();
  }

  protected getStoppageId(stoppageId: string): void {
    this.stoppageId.set(stoppageId);
    this.isStopHidden.set(stoppageId === NONE);
    this.fetchRouteMappedUser();
  }

  protected fetchSchoolUsers(schoolId: string): void {
    this.schoolId.set(schoolId);
    // The mapping was fetched for the former school and must not be compared with a selection for
    // the new one.
    this.mapped.clear();
    if (schoolId === NONE) {
      this.students.clear();
      return;
    }
    this.students.ask(schoolId).subscribe({
      // Only the school that is chosen by then counts.
      complete: () => this.schoolId() === schoolId && this.fetchRouteMappedUser(),
    });
  }

  /**
   * Compares the selection with the mapping as it was fetched. With 12 and 15 mapped and 15 and 18
   * selected, 18 is to be mapped and 12 unmapped, while 15 is in neither list.
   */
  protected shareVehicleRoute(): void {
    const before = new Set(this.mapped.value()?.ids);
    // Without a fetched mapping this set is empty, whatever the control holds. There is then no
    // difference, and the method ends with the warning.
    const now = new Set(this.mapped.value() && this.selected.value);
    const mapUserIds = [...now].filter((id) => !before.has(id));
    const unmapUserIds = [...before].filter((id) => !now.has(id));
    if (!mapUserIds.length && !unmapUserIds.length) {
      this.toasts.uiWarn({ summary: 'Warning', detail: 'No change in mapping' });
      return;
    }
    // The signal holds text, so the id of the point is turned into text before comparing.
    const isChosen = ({ stoppageId }: StoppagePoint) => `${stoppageId}` === this.stoppageId();
    const stoppageName = this.stoppingPoints().find(isChosen)?.name ?? '';
    // Fixed before the dialog opens, so the request carries the choices the question was asked
    // about.
    const mapping = {
      vehicleId: this.vehicleId(),
      routeId: this.routeId(),
      stoppageName,
      mapUserIds,
      unmapUserIds,
      stoppageId: this.stoppageId(),
    };
    // By now it may be another stop that has this id.
    const stop = this.vehicleClient
      .fetchRouteMapping(mapping.vehicleId)
      .pipe(
        map((routes) =>
          this.stopsIn(routes).find(
            (point) => isChosen(point) && (point.name ?? '') === stoppageName,
          ),
        ),
      );
    this.dialogs.confirm({
      content: 'Do you want to Share Route?',
      cancel: 'cancel',
      style: 'warning',
      // The finalize step runs after success and failure alike, so the page starts over in both
      // cases.
      run: () =>
        this.sending.submit(
          onStored(stop, () => this.routeClient.mapUserRoute(mapping)).pipe(
            finalize(() => this.startAnew()),
          ),
          () => this.toasts.uiSuccess({ summary: 'Success', detail: 'Stoppage Shared' }),
        ),
    });
  }

  /**
   * Gives an empty list when there are no routes or none has the chosen id. It reads the routeId
   * signal, which makes stoppingPoints follow the chosen route as well as the fetched list.
   */
  private stopsIn(routes: readonly RouteRecord[] = []): readonly StoppagePoint[] {
    return routes.find(({ routeId }) => String(routeId) === this.routeId())?.stoppagePoints ?? [];
  }

  /**
   * Called after a stop and after a school is chosen, so either may come first. While one of the
   * three ids is still missing, the mapping is cleared instead of fetched.
   */
  private fetchRouteMappedUser(): void {
    const choice: [Id, Id, Id] = [this.routeId(), this.stoppageId(), this.schoolId()];
    if (choice.includes(NONE)) this.mapped.clear();
    else this.mapped.ask(choice);
  }

  /**
   * Going through the two methods for choosing also clears what depends on the vehicle and the
   * school.
   */
  private startAnew(): void {
    this.fetchVehicleRoutes(NONE);
    this.fetchSchoolUsers(NONE);
    this.vehicles.ask();
    this.schools.ask();
  }
}

/**
 * Missing parts become empty text but keep their separators, so the admission number stays in
 * third place.
 */
const nameOf = ({ studentName, studentClass, admissionNumber }: Student) =>
  [studentName, studentClass, admissionNumber].join(' - ');
