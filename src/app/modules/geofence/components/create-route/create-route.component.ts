import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationSkipped, Router } from '@angular/router';
import {
  type Observable,
  concatMap,
  defaultIfEmpty,
  filter,
  finalize,
  forkJoin,
  map,
  switchMap,
  tap,
} from 'rxjs';

import { type GeoMap, maps } from '../../../../../platform/maps';
import type { GeofenceRecord, Id, RouteRecord } from '../../../../entity';
import { NotificationUtilService } from '../../../../utils';
import { StateDataResolverService } from '../../../../utils/view-state';
import { GeofenceManagerService, RouteManagerService } from '../../../backend/services';
import { type FoundPlace, PlaceSearchDirective, mapsLoading } from '../../../tracker';
import {
  FieldComponent,
  LoadStateComponent,
  NoRecordComponent,
  latest,
  submission,
} from '../../../ui-components';
import { CorridorOnMap } from '../../corridor-on-map';
import { ROUTE_VIEW } from '../../route-view';
import { GeofenceParserService } from '../../services/geofence-parser.service';
import { RouteNews } from '../../services/news';
import { readRouteFences, routeFences } from './route-fences';
import { StopCircles } from './stop-circles';
import {
  type Stop,
  createPlacesFromGooglePlaces,
  createPlacesFromStoppingPoints,
  roadThrough,
  routeRecord,
} from './stops';
import { TripTracerComponent } from './trip-tracer.component';

/** A line of the panel. Its number stays its own; the first one has 0. */
interface StopBox {
  number: number;
  text: string;
  /** None until a place has been chosen. */
  stop?: Stop;
  /** The text with which it was. */
  chosen?: string;
}

/** A bus route: its stops, the road through them, and the fences around both. */
@Component({
  selector: 'vk-create-route',
  imports: [
    FieldComponent,
    LoadStateComponent,
    NoRecordComponent,
    PlaceSearchDirective,
    TripTracerComponent,
  ],
  templateUrl: './create-route.component.html',
  styleUrl: './create-route.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateRouteComponent {
  private readonly routes = inject(RouteManagerService);
  private readonly geofences = inject(GeofenceManagerService);
  private readonly parser = inject(GeofenceParserService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly news = inject(RouteNews);
  private readonly injector = inject(Injector);
  private readonly submission = submission();

  protected readonly routeName = signal('');
  protected readonly boxes = signal<readonly StopBox[]>([{ number: 0, text: '' }]);
  /** The stops in the order of travel, which is that of the panel. */
  protected readonly place = computed(() => this.boxes().flatMap(({ stop }) => stop ?? []));
  /** Another stop can be added. */
  protected readonly isAdded = signal(false);
  /** The corridor is drawn as it will be saved. */
  protected readonly isCreateRouteFence = signal(false);

  protected readonly map = signal<GeoMap | undefined>(undefined);
  private readonly corridor = new CorridorOnMap();
  private readonly circles = new StopCircles();

  private readonly views = inject(StateDataResolverService);
  private readonly opened = this.views.getCurrentStateData() as { iseditbale?: boolean } | null;
  private editRouteId = this.views.getCurrentId('routeId');
  private readonly isNew = this.editRouteId === null;
  /** The stored route has its fences: the next ones take their place. */
  private iseditbale = !!this.opened?.iseditbale;
  private indexCounter = 1;

  protected readonly stored = latest((id: Id) => this.fetchRoute(id));
  protected readonly isLoading = computed(
    () => this.stored.state() === 'loading' || this.submission.isSubmitting(),
  );
  /** The map is built first, where it will be seen; the empty form around it says nothing yet. */
  protected readonly isUnread = computed(() => !this.isNew && this.stored.state() === 'idle');
  /** Saving an empty form would overwrite the route. */
  protected readonly isMissing = computed(() => ['empty', 'failed'].includes(this.stored.state()));

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly inputs = viewChildren<unknown, ElementRef<HTMLElement>>(PlaceSearchDirective, {
    read: ElementRef,
  });
  protected readonly loading = mapsLoading(() => this.loadFenceData());

  constructor() {
    inject(DestroyRef).onDestroy(() => this.corridor.clearRoad());
    const router = inject(Router);
    router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // "Add" stays in sight and leads here. Once this route is stored, it begins the next one.
      if (event instanceof NavigationSkipped && this.isNew && this.editRouteId !== null) {
        router.navigateByUrl(router.url, { onSameUrlNavigation: 'reload' });
      }
    });
  }

  protected write(number: number, text: string): void {
    this.changeBox(number, () => ({ text }));
  }

  protected choosePlace(number: number, found: FoundPlace): void {
    const stop = createPlacesFromGooglePlaces(found);
    this.changeBox(number, ({ text }) => ({ stop, chosen: text }));
    this.isAdded.set(true);
    // A first stop alone leads nowhere yet.
    if (number || this.place().length > 1) this.createPath();
    else this.corridor.clearRoad();
    this.dropCorridor();
    this.circles.draw(this.map()!, number, stop);
  }

  protected addTextBox(): void {
    const number = this.indexCounter++;
    this.boxes.update((boxes) => [...boxes, { number, text: '' }]);
    this.isAdded.set(false);
    this.focusBox(this.boxes().length - 1);
  }

  protected removeTextBox(number: number): void {
    const index = this.boxes().findIndex((box) => box.number === number);
    const { stop } = this.boxes()[index];
    this.boxes.update((boxes) => boxes.filter((box) => box.number !== number));
    this.focusBox(index - 1);
    this.isAdded.set(true);
    // The road doesn't lead over an empty box.
    if (!stop) return;
    this.createPath();
    this.dropCorridor();
    this.circles.remove(number);
  }

  /** Shows what will be saved. A corridor that stands already stays as it is, changes included. */
  protected createGeo(): void {
    if (this.corridor.path().length < 2 || this.hasUnchosen()) return;
    if (!this.corridor.polygon()) this.corridor.createGeo();
    this.isAdded.set(false);
    this.isCreateRouteFence.set(true);
  }

  protected reset(): void {
    this.resetVariable();
    this.corridor.clearPolygon();
  }

  protected saved(): void {
    const [first] = this.boxes();
    if (!this.routeName() || !first.text) {
      this.toasts.uiWarn({ summary: 'Please select The route Name and Place' });
      return;
    }
    if (this.hasUnchosen()) return;
    const route = routeRecord(this.routeName(), this.place(), this.editRouteId);
    const request = this.routes.createRoute(route).pipe(
      // Known from here on: should its fences fail, the next try must not store a second route.
      tap((id) => (this.editRouteId = id)),
      switchMap((id) => this.saveGeoForWayPoints(id)),
      finalize(() => this.news.edited()),
    );
    this.submission.submit(request, () => this.fencesSaved());
  }

  /** A typed text is no place: the stop would be missing, or stay where it was. */
  private hasUnchosen(): boolean {
    const index = this.boxes().findIndex(({ text, stop, chosen }) =>
      stop ? text !== chosen : text.trim(),
    );
    if (index < 0) return false;
    this.toasts.uiWarn({ summary: `Please choose stop ${index + 1} from the list of places` });
    this.focusBox(index);
    return true;
  }

  private fencesSaved(): void {
    const detail = this.iseditbale ? 'Route Updated' : 'Route Created';
    this.toasts.uiSuccess({ summary: 'Success', detail });
    if (this.iseditbale) return;
    this.iseditbale = true;
    this.resetVariable();
  }

  /** The fences as they are when the route is stored. */
  private saveGeoForWayPoints(routeId: Id): Observable<unknown> {
    const stops = this.boxes().flatMap(({ number, stop }) =>
      stop ? [{ stop, circle: this.parser.googleToCircle(this.circles.at(number)) }] : [],
    );
    const corridor = this.parser.googleToPolygon(this.corridor.polygon()!);
    const fences = routeFences(routeId, stops, corridor);
    return this.iseditbale ? this.geofences.editBatch(fences) : this.geofences.saveBatch(fences);
  }

  private loadFenceData(): void {
    const map = new (maps().Map)(this.area().nativeElement, ROUTE_VIEW);
    this.map.set(map);
    this.corridor.map = map;
    if (!this.isNew) this.stored.ask(this.editRouteId!);
  }

  private fetchRoute(id: Id): Observable<RouteRecord> {
    return forkJoin({
      // One that came without its stops would lose them when it is saved.
      route: this.routes.fetchOneRoute(id).pipe(
        concatMap((found) => found.slice(0, 1)),
        filter(({ stoppagePoints }) => !!stoppagePoints),
      ),
      fences: this.routes.fetchRouteGeofence(id).pipe(defaultIfEmpty([])),
    }).pipe(
      tap(({ route, fences }) => this.show(route, fences)),
      map(({ route }) => route),
    );
  }

  private show({ routeName, stoppagePoints = [] }: RouteRecord, fences: GeofenceRecord[]): void {
    const stops = stoppagePoints.map(createPlacesFromStoppingPoints);
    if (stops.length) {
      this.boxes.set(
        stops.map((stop, number) => ({ number, text: stop.name, stop, chosen: stop.name })),
      );
    }
    this.indexCounter = Math.max(1, stops.length);
    this.routeName.set(routeName);

    const { circles, corridor } = readRouteFences(this.editRouteId!, fences, ({ name }) =>
      this.toasts.uiError({ summary: 'Error', detail: `The fence "${name}" could not be read.` }),
    );
    stops.forEach((stop, number) =>
      this.circles.draw(this.map()!, number, circles.get(number) ?? stop),
    );
    this.createPath();
    this.corridor.stored.set(corridor);
    if (this.corridor.path().length > 1) this.corridor.createGeo();
    this.resetVariable();
  }

  private createPath(): void {
    const stops = this.place();
    if (stops.length) this.corridor.findRoad(roadThrough(stops));
    else this.corridor.clearRoad();
  }

  /** Once the stops have changed it is out of date. */
  private dropCorridor(): void {
    this.corridor.stored.set(undefined);
    this.corridor.clearPolygon();
    this.isCreateRouteFence.set(false);
  }

  private resetVariable(): void {
    this.isAdded.set(true);
    this.isCreateRouteFence.set(false);
  }

  private changeBox(number: number, change: (box: StopBox) => Partial<StopBox>): void {
    this.boxes.update((boxes) =>
      boxes.map((box) => (box.number === number ? { ...box, ...change(box) } : box)),
    );
  }

  private focusBox(index: number): void {
    afterNextRender(() => this.inputs()[index]?.nativeElement.focus(), { injector: this.injector });
  }
}
