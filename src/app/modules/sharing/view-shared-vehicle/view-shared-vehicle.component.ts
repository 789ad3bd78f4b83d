import { ChangeDetectionStrategy, Component, ErrorHandler, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import {
  BehaviorSubject,
  type Observable,
  catchError,
  dematerialize,
  filter,
  map,
  materialize,
  mergeMap,
  of,
  scan,
  switchMap,
  take,
  takeWhile,
  tap,
  timer,
} from 'rxjs';

import { environment } from '../../../../environments/environment';
import { loadMaps } from '../../../../platform/maps';
import type { LastLocation, MapCenter, MapMarkerDTO } from '../../../entity';
import { ApplicationMapManagerService, TenantHelperService, toNumber } from '../../../utils';
import { SharingManagerService } from '../../backend/services/sharing-manager.service';
// Past the folder's door: a phone would load every map of the signed-in part.
import { isPlace, toLatLng } from '../../tracker/places';
import { VehicleGoogleMapComponent } from '../../tracker/vehicle-google-map/vehicle-google-map.component';
import { Vehicle } from '../../tracker/vehicle-type-list.service';

const POLL_MS = 10_000;

// Fetched along with this page, so that the first position seldom waits for its map.
loadMaps(environment.maps).catch(() => undefined);

/** The page behind a sharing link: where a vehicle is, for anybody who has the link. */
@Component({
  selector: 'vk-view-shared-vehicle',
  imports: [VehicleGoogleMapComponent],
  templateUrl: './view-shared-vehicle.component.html',
  styleUrl: './view-shared-vehicle.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ViewSharedVehicleComponent {
  private readonly client = inject(SharingManagerService);
  private readonly mapManager = inject(ApplicationMapManagerService);
  private readonly errorHandler = inject(ErrorHandler);

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  /** Where the vehicle is; null when there is nothing to see. */
  protected readonly center = signal<MapCenter | null | undefined>(undefined);
  /** Its device sees no satellite. */
  protected readonly isLost = signal(false);
  /** Nobody knows whether there is something to see. */
  protected readonly isFailed = signal(false);
  protected readonly tries = new BehaviorSubject<void>(undefined);

  constructor() {
    inject(ActivatedRoute)
      .params.pipe(
        switchMap(({ token }) => this.tries.pipe(switchMap(() => this.follow(token)))),
        takeUntilDestroyed(),
      )
      .subscribe((position) => {
        this.center.set(position && centerOf(position));
        if (position) this.mapManager.addMarkers([markerOf(position)]);
      });
  }

  /** Asks for the position again and again, until there is none. */
  private follow(token: string): Observable<LastLocation | null> {
    this.center.set(undefined);
    this.isFailed.set(false);
    this.isLost.set(false);
    return timer(0, POLL_MS).pipe(
      mergeMap((turn) =>
        this.client.getLastLocation(token).pipe(
          materialize(),
          take(1),
          map((answer) => ({ turn, answer })),
        ),
      ),
      // What a newer answer overtook shows nothing, and ends nothing if it is a failure.
      scan((newest, next) => (next.turn > newest.turn ? next : newest)),
      map(({ answer }) => answer),
      dematerialize(),
      // Until its device sees a satellite again, the vehicle stays where it was.
      tap((position) => this.isLost.set(toNumber(position?.latitude) === 0)),
      filter(() => !this.isLost()),
      map((position) => (position && isPlace(toLatLng(position)) ? position : null)),
      catchError(() => {
        this.isFailed.set(true);
        this.errorHandler.handleError('Unable to get location');
        return of(null);
      }),
      takeWhile((position) => position !== null, true),
    );
  }
}

const centerOf = ({ latitude, longitude }: LastLocation): MapCenter => ({
  latitude: toNumber(latitude),
  longitude: toNumber(longitude),
});

/** Its time 0 marks a vehicle that is followed. */
const markerOf = (position: LastLocation): MapMarkerDTO => ({
  id: 3872168317,
  label: 'Shared Car',
  ...centerOf(position),
  course: toNumber(position.course),
  speedKPH: position.speedKPH ?? 0,
  battery: position.battery,
  timestamp: 0,
  type: Vehicle.Car,
});
