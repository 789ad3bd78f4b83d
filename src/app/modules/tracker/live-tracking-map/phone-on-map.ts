import { signal } from '@angular/core';

import type { GeoMap, Marker } from '../../../../platform/maps';
import type { GeoPoint } from '../../../entity';
import { moveMarker } from '../glide';
import { type PhoneState, phoneMarker, watchPhone } from '../phone';
import { Busy } from './busy';

const BUSY_MS = 1000;

/** Where the user is, looked for as long as the map is open. */
export class PhoneOnMap {
  readonly state = signal<PhoneState>('searching');
  position?: GeoPoint;

  private map?: GeoMap;
  private marker?: Marker;
  private readonly moves = new Busy(BUSY_MS);
  private stopWatch: () => void = () => undefined;

  constructor(private readonly found: (position: GeoPoint) => void) {}

  /** Begins anew on another map, and after a refusal, since the browser then tells nothing more. */
  watch(map: GeoMap): void {
    this.stop();
    this.map = map;
    this.state.set('searching');
    this.stopWatch = watchPhone(
      (position) => {
        this.state.set('found');
        this.found(position);
      },
      (state) => this.state.set(state),
    );
  }

  stop(): void {
    this.stopWatch();
    this.marker?.setMap(null);
    this.marker = undefined;
  }

  moveTo(position: GeoPoint): void {
    this.position = position;
    this.marker ??= phoneMarker(this.map!, position);
    if (this.moves.isBusy) return;
    moveMarker(this.marker, position, 0, this.moves.start());
  }
}
