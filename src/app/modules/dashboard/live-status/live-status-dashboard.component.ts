/*
 * Fetches the live counts as soon as it is built and once more after 120 seconds. `counts` runs
 * the request, `data` makes a complete record of its value, and `noChart` tells from that record
 * whether there is anything to draw.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';

import type { LiveStatusCounts } from '../../../entity';
import { DashboardManagerService } from '../../backend/services';
import {
  LoadStateComponent,
  OldNoticeComponent,
  ShowAuthedDirective,
  latest,
} from '../../ui-components';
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
    LoadStateComponent,
    OldNoticeComponent,
    ShowAuthedDirective,
  ],
  templateUrl: './live-status-dashboard.component.html',
  styleUrl: './live-status-dashboard.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveStatusDashboardComponent {
  private readonly client = inject(DashboardManagerService);

  protected readonly counts = latest(() => this.client.fetchLiveStatus());
  /** They stay when the second look brings none. */
  protected readonly data = linkedSignal<LiveStatusCounts | undefined, LiveStatusCounts>({
    source: this.counts.value,
    // `last` holds this signal's own previous result. An answer of { start: 4 } gives 4 and four
    // zeros; should the value turn undefined later, that record stays. Before the first answer
    // there is no `last`, and NONE steps in.
    computation: (counts, last) => (counts ? orZeros(NONE, counts) : (last?.value ?? NONE)),
  });
  /**
   * Also true before the first answer, while `data` is still NONE.
   */
  protected readonly noChart = computed(() => !Object.values(this.data()).some(Boolean));

  constructor() {
    this.counts.ask();
    // With a single argument `timer` fires once and completes. If the component goes earlier,
    // `takeUntilDestroyed` cancels the second look.
    timer(SECOND_LOOK_MS)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.counts.refresh());
  }
}
