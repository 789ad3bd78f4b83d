import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { debounceTime, map } from 'rxjs';

import { ApplicationMapManagerService } from '../../../utils';
import { DEFAULT_CENTER } from '../../tracker/vehicle-map';
import { VehicleGoogleMapComponent } from '../../tracker/vehicle-google-map/vehicle-google-map.component';

/** The map column: the fleet map, below a veil while a view puts no vehicles on it. */
@Component({
  selector: 'vk-application-map',
  imports: [VehicleGoogleMapComponent],
  template: `
    <vk-vehicle-google-map [mapCenter]="mapCenter()" />
    @if (!hasMarkers()) {
      <div class="no-map"></div>
    }
  `,
  styleUrl: './application-map.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ApplicationMapComponent {
  private readonly mapManager = inject(ApplicationMapManagerService);

  protected readonly mapCenter = toSignal(this.mapManager.getCenter(), {
    initialValue: DEFAULT_CENTER,
  });
  // Screens publish markers while they are being drawn. Only the newest counts: a `delay` may turn
  // two around, since browsers let some timers wait longer than others.
  protected readonly hasMarkers = toSignal(
    this.mapManager.getMapMarkers().pipe(
      map((markers) => markers.length > 0),
      debounceTime(0),
    ),
    { initialValue: false },
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.mapManager.clearMarkers());
  }
}
