import {
  DestroyRef,
  Directive,
  ElementRef,
  effect,
  inject,
  input,
  output,
  untracked,
} from '@angular/core';

import { Autocomplete, type GeoMap, Marker, type Place } from '../../../platform/maps';
import { NotificationUtilService } from '../../utils';

/** A place that is known to be somewhere. */
export type FoundPlace = Place & Required<Pick<Place, 'geometry'>>;

/** Makes a text box a place search: `<input [vkPlaceSearch]="map()" (placeChosen)="…" />`. */
@Directive({ selector: 'input[vkPlaceSearch]' })
export class PlaceSearchDirective {
  private readonly box: HTMLInputElement = inject(ElementRef).nativeElement;
  private readonly toasts = inject(NotificationUtilService);

  /** Places near what this map shows come first. The search begins when there is a map. */
  readonly vkPlaceSearch = input.required<GeoMap | undefined>();
  /** What a chosen place does to the map: it moves there, and may put a pin on it. */
  readonly shows = input<'nothing' | 'place' | 'pin'>('nothing');
  readonly placeChosen = output<FoundPlace>();

  private readonly pin = new Marker({ anchorPoint: { x: 0, y: -29 } });

  constructor() {
    effect(() => {
      const map = this.vkPlaceSearch();
      if (map) untracked(() => this.searchNear(map));
    });
    inject(DestroyRef).onDestroy(() => this.pin.setMap(null));
  }

  private searchNear(map: GeoMap): void {
    const search = new Autocomplete(this.box);
    search.bindTo('bounds', map);
    search.addListener('place_changed', () => {
      this.pin.setMap(null);
      const { geometry, ...place } = search.getPlace();
      if (!geometry) {
        const detail = `No details available for input: ${place.name}`;
        this.toasts.uiInfo({ summary: 'Alert', detail });
        return;
      }
      const found = { ...place, geometry };
      if (this.shows() !== 'nothing') showPlace(map, found);
      if (this.shows() === 'pin') {
        this.pin.setPosition(geometry.location);
        this.pin.setMap(map);
      }
      this.placeChosen.emit(found);
    });
  }
}

function showPlace(map: GeoMap, { geometry: { location, viewport } }: FoundPlace): void {
  if (viewport) {
    map.fitBounds(viewport);
  } else {
    map.setCenter(location);
    map.setZoom(17);
  }
}
