import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  computed,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { type Observable, concat, defer, map } from 'rxjs';

import type { ServiceError } from '../../../entity';
import { NotificationUtilService, UserService } from '../../../utils';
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
  findFault,
  hasSameStops,
  layOver,
  readSchedule,
  scheduleRows,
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
  private readonly toasts = inject(NotificationUtilService);
  private readonly submission = submission();
  private readonly errorHandler = inject(ErrorHandler);
  private readonly roles = inject(UserService).getRoles;

  protected readonly shifts = SHIFTS;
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

  protected saveStoppageTime(): void {
    const [shown, held] = [this.stored()!, this.schedule()!];
    const fault = findFault(held.header, held.stops, this.hasLoads());
    if (fault) {
      this.toasts.uiError(fault);
      this.toasts.uiWarn({ summary: 'Please  Provide All Data', detail: '' });
      return;
    }
    const now = this.fetchSchedules().pipe(map((schedules) => schedules.find(this.isChosen)));
    const save = onStored(now, (stored) => {
      if (!hasSameStops(stored, shown)) {
        this.routes.ask();
        return refused('This route has other stops now. Nothing was changed.');
      }
      const schedule = layOver(stored, shown, held);
      return this.client.stoppageTime(scheduleRows(schedule)).pipe(map(() => schedule));
    });
    this.submission.submit(
      concat(
        save,
        defer(() => this.routes.refresh()),
      ),
      (schedule) => {
        this.stored.set(schedule);
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Time updated successfully' });
      },
      (error) => {
        this.errorHandler.handleError(error);
        // What is stored now tells whether it was done.
        if ((error as ServiceError).isOutcomeUnknown) this.routes.ask();
      },
    );
  }

  private readonly isChosen = ({ routeId }: Schedule) => String(routeId) === this.selectedRouteId();

  private fetchSchedules(): Observable<Schedule[]> {
    return this.client
      .fetchroute()
      .pipe(map((routes) => routes.filter((stops) => stops.length).map(readSchedule)));
  }
}
