/*
 * Lets a user pick a route and a shift, edit when the bus is due at each stop, and save that.
 * Fetched schedules flow into the sheets, which keep typed values apart from stored ones; each
 * edit replaces the sheets with new ones. A save checks the held values, fetches the stored
 * schedule again, merges it, and sends only if the stops are the same and no unexpected shift was
 * saved meanwhile. The list is refreshed after that.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { type Observable, concat, defer, map, tap } from 'rxjs';

import type { ServiceError } from '../../../entity';
import { Commands, NotificationUtilService, UserService } from '../../../utils';
import { RouteManagerService, onStored, refused } from '../../backend/services';
import {
  LoadStateComponent,
  TimeFieldComponent,
  keptList,
  latest,
  submission,
} from '../../ui-components';
import {
  SHIFTS,
  type Schedule,
  amountOf,
  findFault,
  hasSameStops,
  readSchedule,
  scheduleRows,
} from './schedule';
import { ShiftSheets } from './shift-sheets';

/** When a route's bus is due at its stops, for one shift. */
@Component({
  selector: 'vk-stoppage-time',
  imports: [FormsModule, LoadStateComponent, TimeFieldComponent],
  templateUrl: './stoppage-time.component.html',
  styleUrl: './stoppage-time.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StoppageTime {
  private readonly client = inject(RouteManagerService);
  private readonly commands = inject(Commands);
  private readonly toasts = inject(NotificationUtilService);
  private readonly submission = submission();
  private readonly roles = inject(UserService).getRoles;

  protected readonly shifts = SHIFTS;
  protected readonly amountOf = amountOf;
  protected readonly hasLoads = computed(
    () => !!this.roles()?.includes('DOZUDAVODI_STOPPAGE_METADATA'),
  );
  protected readonly routes = latest(() => this.fetchSchedules());
  /** The old list stays in use until a new one has come. */
  protected readonly routeList = keptList(this.routes);
  /**
   * Text, while route ids may be numbers; isChosen converts them before it compares.
   */
  protected readonly selectedRouteId = signal('');
  /** They begin anew with each route; what is read of the same one later goes into them. */
  protected readonly sheets = linkedSignal<Schedule | undefined, ShiftSheets | undefined>({
    source: () => this.routes.value()?.find(this.isChosen),
    // Without previous sheets it begins with ShiftSheets.of; with them, read() lays the new stored
    // times under what was typed.
    computation: (stored, last) => stored && (last?.value?.read(stored) ?? ShiftSheets.of(stored)),
  });
  /**
   * Reloading the list while a route is chosen doesn't count, so the screen stays usable.
   */
  protected readonly isLoading = computed(
    () =>
      (this.routes.state() === 'loading' && !this.selectedRouteId()) ||
      this.submission.isSubmitting(),
  );

  constructor() {
    this.routes.ask();
  }

  protected selectedRouteIds(routeId: string): void {
    this.selectedRouteId.set(routeId);
    // Cleared after the id has changed, so that it stays empty until the source gives another
    // schedule. The computation then finds no sheets of the previous route to carry over.
    this.sheets.set(undefined);
    this.routes.ask();
  }

  protected type(...typed: Parameters<ShiftSheets['type']>): void {
    // There have to be sheets already, so this may be called only while a route's times are on
    // show; the same holds for choosing, discarding and saving.
    this.sheets.update((sheets) => sheets!.type(...typed));
  }

  protected choose(shift: string): void {
    this.sheets.update((sheets) => sheets!.choose(shift));
  }

  protected discard(): void {
    this.sheets.update((sheets) => sheets!.discard());
  }

  protected saveStoppageTime(): void {
    const { held, shown } = this.sheets()!;
    // Without the role the loads aren't on show, so leaving out the third argument skips their
    // check.
    const fault = findFault(held.header, held.stops, this.hasLoads() ? shown : undefined);
    if (fault) {
      this.toasts.uiError(fault);
      this.toasts.uiWarn({ summary: 'Please  Provide All Data', detail: '' });
      return;
    }
    // Fetched anew rather than taken from the list, which may be older than a colleague's save.
    const now = this.fetchSchedules().pipe(map((schedules) => schedules.find(this.isChosen)));
    const save = this.commands.inTurn(
      ['times', this.selectedRouteId()],
      onStored(now, (stored) => this.send(stored)),
    );
    // The refresh begins only when the save has completed, and a failed save skips it. Without
    // defer, refresh() would be called while the chain is still being built.
    this.submission.submit(
      concat(
        save,
        defer(() => this.routes.refresh()),
      ),
      () => {
        this.sheets.update((sheets) => sheets!.saved());
        const detail = `Time updated successfully for "${held.header.shift}"`;
        this.toasts.uiSuccess({ summary: 'Success', detail });
      },
    );
  }

  /** Nothing is sent if the user could not know what he changes. */
  private send(stored: Schedule): Observable<unknown> {
    // Both checks below need the sheets from before the merge: read() makes the stored shift the
    // last saved one, so the merged sheets would accept any shift.
    const before = this.sheets()!;
    const sheets = before.read(stored);
    // Set before the checks, so that a refused save also leaves the newest stored times on the
    // screen, under the typed ones.
    this.sheets.set(sheets);
    if (!hasSameStops(stored, before.held)) {
      return refused('This route has other stops now. Nothing was changed.');
    }
    const { shift } = stored.header;
    // If Morning was read last and a colleague has saved A Shift, this refuses. The merge above
    // has noted A Shift by then, so a second attempt passes unless yet another shift was saved.
    if (!before.mayBeLast(shift)) {
      return refused(
        `Somebody has saved the times of "${shift}" meanwhile. Nothing was changed. Please check yours and submit once more.`,
      );
    }
    // Sends the merged values: for the shift that is stored, fields that nobody typed in go back
    // with the newest times.
    return this.client.stoppageTime(scheduleRows(sheets.held)).pipe(
      tap({
        error: ({ isOutcomeUnknown }: ServiceError) => {
          // Notes that this shift may be the last saved one, so that a retry isn't taken for a
          // colleague's save, and keeps what was typed as a change.
          if (isOutcomeUnknown) this.sheets.set(sheets.sent());
        },
      }),
    );
  }

  /**
   * An arrow function, because it is handed to find() without its object. The sheets above may
   * refer to it before it is set, since their source runs only when they are read.
   */
  private readonly isChosen = ({ routeId }: Schedule) => String(routeId) === this.selectedRouteId();

  /**
   * Routes without stops are dropped first, because readSchedule takes the route's id and name
   * from the first row.
   */
  private fetchSchedules(): Observable<Schedule[]> {
    return this.client
      .fetchroute()
      .pipe(map((routes) => routes.filter((stops) => stops.length).map(readSchedule)));
  }
}
