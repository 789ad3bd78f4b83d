import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { defaultIfEmpty, tap } from 'rxjs';

import type { StoppageTimeRow } from '../../../entity';
import { NotificationUtilService, UserService } from '../../../utils';
import { RouteManagerService } from '../../backend/services';
import { LoadStateComponent, TimeFieldComponent, latest, submission } from '../../ui-components';
import { SHIFTS, findFault, readSchedule, scheduleRows } from './schedule';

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
  private readonly roles = inject(UserService).getRoles;

  protected readonly shifts = SHIFTS;
  protected readonly hasLoads = computed(
    () => !!this.roles()?.includes('DOZUDAVODI_STOPPAGE_METADATA'),
  );
  /** For each route its stops. The old list stays in use until a new one has come. */
  protected readonly routeList = signal<StoppageTimeRow[][]>([]);
  protected readonly routes = latest(() =>
    this.client.fetchroute().pipe(
      defaultIfEmpty([]),
      tap((routes) => this.routeList.set(routes.filter((stops) => stops.length))),
    ),
  );
  protected readonly isLoading = computed(
    () => this.routes.state() === 'loading' || this.submission.isSubmitting(),
  );
  protected readonly selectedRouteId = signal('');
  /** What the user changes, in place. Its route may have gone meanwhile: the server then says so. */
  protected readonly schedule = signal<ReturnType<typeof readSchedule> | undefined>(undefined);

  constructor() {
    this.routes.ask();
  }

  protected selectedRouteIds(routeId: string): void {
    this.selectedRouteId.set(routeId);
    const rows = this.routeList().find(([stop]) => String(stop.routeId) === routeId)!;
    this.schedule.set(readSchedule(rows));
  }

  protected saveStoppageTime(): void {
    const { routeId, header, stops } = this.schedule()!;
    const fault = findFault(header, stops, this.hasLoads());
    if (fault) {
      this.toasts.uiError(fault);
      this.toasts.uiWarn({ summary: 'Please  Provide All Data', detail: '' });
      return;
    }
    const rows = scheduleRows(routeId, header, stops);
    this.submission.submit(this.client.stoppageTime(rows), () => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Time updated successfully' });
      this.routes.ask();
    });
  }
}
