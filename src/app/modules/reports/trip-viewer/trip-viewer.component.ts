import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import type { Id } from '../../../entity';
import { NotificationUtilService, whenIdle } from '../../../utils';
import { type ShownTrip, TripLayerComponent } from './trip-layer.component';

/**
 * Opens trips of a report over the whole window:
 *
 *     <vk-bus-report-list (currentReport)="viewer.open(tripOf($event))" />
 *     <vk-trip-viewer #viewer />
 */
@Component({
  selector: 'vk-trip-viewer',
  imports: [TripLayerComponent],
  template: `
    @if (trip(); as shown) {
      @defer (on immediate) {
        <vk-trip-layer [trip]="shown" [(autoZoom)]="autoZoom" (closed)="trip.set(undefined)" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripViewerComponent {
  private readonly toasts = inject(NotificationUtilService);

  private asked?: object;
  protected readonly trip = signal<ShownTrip | undefined>(undefined);
  /** One trip's choice holds for the next. */
  protected readonly autoZoom = signal(true);

  constructor() {
    // Its maps are a third of the reports' code: the reports come first.
    setTimeout(() => whenIdle(() => loadLayer().catch(() => undefined)), 3000);
  }

  /** Without a device there is nobody to ask for the positions. */
  async open({
    uniqueId,
    ...trip
  }: Omit<ShownTrip, 'uniqueId'> & { uniqueId?: Id }): Promise<void> {
    this.asked = trip;
    if (!uniqueId) return this.toasts.uiInfo({ summary: 'Alert', detail: 'No trip found.' });
    await loadLayer();
    if (this.asked === trip) this.trip.set({ uniqueId, ...trip });
  }

  /** A trip that is still on its way: its user has asked for something else. */
  forget(): void {
    this.asked = undefined;
  }
}

const loadLayer = () => import('./trip-layer.component');
