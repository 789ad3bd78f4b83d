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
  layOver,
  readSchedule,
  scheduleRows,
  withStopsOf,
} from './schedule';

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
  protected readonly selectedRouteId = signal('');
  private readonly stored = linkedSignal(() => this.routes.value()?.find(this.isChosen));
  /** What the user changes, in place. */
  protected readonly schedule = linkedSignal(() => structuredClone(this.stored()));
  /** What may be stored by now: what was read, and what was sent since without an answer. */
  private readonly known = linkedSignal(() => [this.stored()!]);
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
    this.routes.ask();
  }

  /** Whose times these are, if not the chosen shift's: the server tells those saved last alone. */
  protected otherShift(): string {
    const { shift } = this.stored()!.header;
    return shift === this.schedule()!.header.shift ? '' : shift;
  }

  protected saveStoppageTime(): void {
    const [known, held] = [this.known(), structuredClone(this.schedule()!)];
    const fault = findFault(held.header, held.stops, this.hasLoads() ? known[0].stops : undefined);
    if (fault) {
      this.toasts.uiError(fault);
      this.toasts.uiWarn({ summary: 'Please  Provide All Data', detail: '' });
      return;
    }
    const now = this.fetchSchedules().pipe(map((schedules) => schedules.find(this.isChosen)));
    const save = this.commands.inTurn(
      ['times', this.selectedRouteId()],
      onStored(now, (stored) => this.send(stored, known, held)),
    );
    this.submission.submit(
      concat(
        save,
        defer(() => this.routes.refresh()),
      ),
      (schedule) => {
        this.stored.set(schedule);
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Time updated successfully' });
      },
    );
  }

  /** Yields what is stored then. Nothing is sent if the user could not know what he changes. */
  private send(stored: Schedule, known: Schedule[], held: Schedule): Observable<Schedule> {
    const [shown] = known;
    if (!hasSameStops(stored, shown)) {
      const fitted = [held, ...known].map((schedule) => withStopsOf(stored, schedule));
      this.stored.set(stored);
      this.schedule.set(layOver(stored, fitted.slice(1), fitted[0]));
      return refused('This route has other stops now. Nothing was changed.');
    }
    const schedule = layOver(stored, known, held);
    const { shift } = stored.header;
    if (known.some(({ header }) => header.shift === shift)) {
      return this.client.stoppageTime(scheduleRows(schedule)).pipe(
        map(() => schedule),
        tap({
          error: ({ isOutcomeUnknown }: ServiceError) => {
            if (isOutcomeUnknown) this.known.set([...known, held]);
          },
        }),
      );
    }
    if (shift === held.header.shift) {
      // The chosen shift's own times, at last.
      this.stored.set(stored);
      this.schedule.set(schedule);
    } else {
      // Whoever submits once more knows of it.
      this.known.set([...known, { ...shown, header: { ...shown.header, shift } }]);
    }
    return refused(
      `Somebody has saved the times of "${shift}" meanwhile. Nothing was changed. Please check yours and submit once more.`,
    );
  }

  private readonly isChosen = ({ routeId }: Schedule) => String(routeId) === this.selectedRouteId();

  private fetchSchedules(): Observable<Schedule[]> {
    return this.client
      .fetchroute()
      .pipe(map((routes) => routes.filter((stops) => stops.length).map(readSchedule)));
  }
}
