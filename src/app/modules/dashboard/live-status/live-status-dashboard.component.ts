import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  computed,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, defaultIfEmpty, of, switchMap, take, timer } from 'rxjs';

import type { LiveStatusCounts } from '../../../entity';
import { DashboardManagerService } from '../../backend/services';
import { ShowAuthedDirective } from '../../ui-components';
import { ActAsComponent } from '../act-as/act-as.component';
import { orZeros } from '../or-zeros';
import { LiveStatusCardsComponent } from './live-status-cards.component';
import { LiveStatusChartComponent } from './live-status-chart.component';

const NONE: LiveStatusCounts = { start: 0, idle: 0, stop: 0, no_status: 0, never_data: 0 };
const SECOND_LOOK_MS = 120_000;

/** How many vehicles drive, idle, stand or are silent; read at once and again after two minutes. */
@Component({
  selector: 'vk-live-status-dashboard',
  imports: [
    ActAsComponent,
    LiveStatusCardsComponent,
    LiveStatusChartComponent,
    ShowAuthedDirective,
  ],
  templateUrl: './live-status-dashboard.component.html',
  styleUrl: './live-status-dashboard.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveStatusDashboardComponent {
  protected readonly data = signal(NONE);
  protected readonly isLoading = signal(true);
  protected readonly noChart = computed(() => !Object.values(this.data()).some(Boolean));

  constructor() {
    const client = inject(DashboardManagerService);
    const errorHandler = inject(ErrorHandler);
    timer(0, SECOND_LOOK_MS)
      .pipe(
        take(2),
        switchMap(() =>
          client.fetchLiveStatus().pipe(
            catchError((error) => {
              errorHandler.handleError(error);
              return of(null);
            }),
            defaultIfEmpty(null),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((counts) => {
        if (counts) this.data.set(orZeros(NONE, counts));
        this.isLoading.set(false);
      });
  }
}
