import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterNextRender,
  computed,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';

import { type GeoMap, Marker, maps } from '../../../../platform/maps';
import type { TripPoint, TripRow } from '../../../entity';
import { FollowingView } from '../following-view';
import { addAutoZoomButton } from '../map-buttons';
import { isPlace, toLatLng } from '../places';
import type { ReplayStage } from '../replay-marker';
import { TRIP_START } from '../trip-ends';
import { createTripPolyline } from '../trip-lines';
import { autoZoom } from '../vehicle-map';

/**
 * One trip on a map of its own, the `stage` of its replay. What you put inside lies in the lower
 * left corner. The maps platform must be there already.
 */
@Component({
  selector: 'vk-trip-map',
  template: `
    <div #area id="map" class="show-history-dirty-google-map"></div>
    <div #corner class="corner"><ng-content /></div>
  `,
  styles: `
    :host,
    #map {
      display: block;
      height: 100%;
    }

    .corner {
      display: flow-root;
      width: fit-content;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripMapComponent {
  readonly points = input.required<readonly TripPoint[]>();
  /** Beside the replayed vehicle; an empty one leaves the bubble out. */
  readonly label = input('');
  readonly equipmentType = input<string>();
  /** In km/h. Where the vehicle was faster, the line is red. */
  readonly speedLimit = input<number>();
  /** Colour rules of the base map. */
  readonly styles = input<object[]>();
  /** The view follows the vehicle. */
  readonly autoZoom = model(true);

  readonly stage = computed((): ReplayStage | undefined => {
    const shown = this.shown();
    return (
      shown && {
        map: shown.map,
        label: this.label(),
        equipmentType: this.equipmentType(),
        center: (point) => this.autoZoom() && shown.view.center(point),
      }
    );
  });

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly corner = viewChild.required<ElementRef<HTMLElement>>('corner');
  private readonly shown = signal<{ map: GeoMap; view: FollowingView } | undefined>(undefined);

  constructor() {
    afterNextRender(() => this.draw());
  }

  private draw(): void {
    const points = this.points();
    const places = points.map(toLatLng).filter(isPlace);
    const map = new (maps().Map)(this.area().nativeElement, {
      center: places[0],
      zoom: 12,
      mapTypeId: 'terrain',
      streetViewControl: false,
      styles: this.styles(),
    });
    const rows = points.map(({ latitude, longitude, time, speed }): TripRow => [
      latitude,
      longitude,
      Number(time),
      speed,
    ]);
    createTripPolyline(rows, this.speedLimit(), map);
    new Marker({ map, position: places[0], icon: TRIP_START, title: 'Start' });
    const end = 'assets/images/icons/vehicle/red-pin.png';
    new Marker({ map, position: places.at(-1), icon: end, title: 'End' });
    autoZoom(map, points, this.corner().nativeElement);
    const view = new FollowingView(map);
    addAutoZoomButton(map, this.autoZoom(), (on) => {
      this.autoZoom.set(on);
      view.rest();
    });
    map.controls[maps().ControlPosition.LEFT_BOTTOM].push(this.corner().nativeElement);
    this.shown.set({ map, view });
  }
}
