import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import type { Id } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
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
      <vk-trip-layer [trip]="shown" [(autoZoom)]="autoZoom" (closed)="trip.set(undefined)" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripViewerComponent {
  private readonly toasts = inject(NotificationUtilService);

  protected readonly trip = signal<ShownTrip | undefined>(undefined);
  /** One trip's choice holds for the next. */
  protected readonly autoZoom = signal(true);

  /** Without a device there is nobody to ask for the positions. */
  open({ uniqueId, ...trip }: Omit<ShownTrip, 'uniqueId'> & { uniqueId?: Id }): void {
    if (uniqueId) this.trip.set({ uniqueId, ...trip });
    else this.toasts.uiInfo({ summary: 'Alert', detail: 'No trip found.' });
  }
}
