import { DatePipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  computed,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import {
  type Observable,
  catchError,
  map,
  mergeMap,
  of,
  scan,
  switchMap,
  takeWhile,
  timer,
} from 'rxjs';

import { environment } from '../../../../environments/environment';
import { loadMaps } from '../../../../platform/maps';
import type { LastLocation, MapCenter, MapMarkerDTO, ServiceResponse } from '../../../entity';
import {
  ApplicationMapManagerService,
  TenantHelperService,
  knotsToKmh,
  toNumber,
} from '../../../utils';
import { SharingManagerService } from '../../backend/services/sharing-manager.service';
// Past the folder's door: a phone would load every map of the signed-in part.
import { isPlace, toLatLng } from '../../tracker/places';
import { VehicleGoogleMapComponent } from '../../tracker/vehicle-google-map/vehicle-google-map.component';
import { Vehicle } from '../../tracker/vehicle-type-list.service';

const POLL_MS = 10_000;
const FRESH_MS = 5 * 60_000;

// Fetched along with this page, so that the first position seldom waits for its map.
loadMaps(environment.maps).catch(() => undefined);

/** Why nothing is shown: the link doesn't count now, or nobody answered. */
type Refusal = 'refused' | 'unreachable';

/** The page behind a sharing link: where a vehicle is, for anybody who has the link. */
@Component({
  selector: 'vk-view-shared-vehicle',
  imports: [DatePipe, VehicleGoogleMapComponent],
  templateUrl: './view-shared-vehicle.component.html',
  styleUrl: './view-shared-vehicle.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ViewSharedVehicleComponent {
  private readonly client = inject(SharingManagerService);
  private readonly mapManager = inject(ApplicationMapManagerService);
  private readonly errorHandler = inject(ErrorHandler);

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  protected readonly answer = signal<LastLocation | Refusal | 'waiting'>('waiting');
  private readonly now = signal(Date.now());

  protected readonly center = computed(() => {
    const answer = this.answer();
    return typeof answer === 'string' ? undefined : centerOf(answer);
  });
  protected readonly sighting = computed(() => {
    const answer = this.answer();
    if (typeof answer === 'string') return null;
    const time = Number(answer.deviceTime);
    return {
      isPlace: isPlace(toLatLng(answer)),
      isFresh: !time || this.now() - time < FRESH_MS,
      time,
      speedKmh: Math.floor(knotsToKmh(answer.speedKPH)) || 0,
    };
  });

  constructor() {
    inject(ActivatedRoute)
      .params.pipe(
        switchMap(({ token }) => this.follow(token)),
        takeUntilDestroyed(),
      )
      .subscribe((answer) => {
        this.answer.set(answer);
        if (typeof answer !== 'string') this.mapManager.addMarkers([markerOf(answer)]);
      });
  }

  protected reload(): void {
    location.reload();
  }

  /** Asks for the position again and again, until the first failure. */
  private follow(token: string): Observable<LastLocation | Refusal> {
    this.answer.set('waiting');
    return timer(0, POLL_MS).pipe(
      mergeMap((turn) => {
        this.now.set(Date.now());
        return this.client.getLastLocation(token).pipe(map((position) => ({ turn, position })));
      }),
      // An answer that a newer one overtook shows nothing.
      scan((newest, next) => (next.turn > newest.turn ? next : newest)),
      map(({ position }) => position ?? 'refused'),
      catchError((failure: Partial<ServiceResponse>) => {
        this.errorHandler.handleError('Unable to get location');
        return of<Refusal>(String(failure.code).startsWith('4') ? 'refused' : 'unreachable');
      }),
      takeWhile((answer) => typeof answer !== 'string', true),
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
