import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  afterRenderEffect,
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

import { type GeoMap, maps } from '../../../../platform/maps';
import type { GeofenceRecord, Id, RouteRecord } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { GeofenceManagerService, RouteManagerService } from '../../backend/services';
import { type FoundPlace, PlaceSearchDirective, mapsLoading } from '../../tracker';
import {
  FieldComponent,
  LoadStateComponent,
  NoRecordComponent,
  latest,
  submission,
} from '../../ui-components';
import { CorridorOnMap } from '../corridor-on-map';
import { ROUTE_VIEW } from '../route-view';
import { GeofenceParserService } from '../geofence-parser.service';
import { RouteNews } from '../news';
import { RouteDraft } from './route-draft';
import { readRouteFences, routeFences } from './route-fences';
import { StopCircles } from './stop-circles';
import { createPlacesFromGooglePlaces, roadThrough, routeRecord } from './stops';
import { TripTracerComponent } from './trip-tracer.component';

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
  private readonly router = inject(Router);
  private readonly submission = submission();

  protected readonly draft = new RouteDraft();
  /** A new stop waits for its place; another one can be added; all is drawn as it will be saved. */
  protected readonly step = signal<'place' | 'stops' | 'fence'>('place');

  protected readonly map = signal<GeoMap | undefined>(undefined);
  private readonly corridor = new CorridorOnMap();
  private readonly circles = new StopCircles();

  private readonly views = inject(StateDataResolverService);
  private readonly opened = this.views.getCurrentStateData() as { iseditbale?: boolean } | null;
  private editRouteId = this.views.getCurrentId('routeId');
  private readonly isNew = this.editRouteId === null;
  /** The stored route has its fences: the next ones take their place. */
  private iseditbale = !!this.opened?.iseditbale;
  /** "Add" was pressed while this route was being saved. */
  private isNextWanted = false;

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
    // Saving may hide the map for less than a frame, which it would not notice by itself.
    afterRenderEffect(() => {
      this.isLoading();
      const map = this.map();
      if (map) maps().event.trigger(map, 'resize');
    });
    // "Add" stays in sight and leads here. Once this route is stored, it begins the next one.
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationSkipped) || !this.isNew) return;
      if (this.submission.isSubmitting()) this.isNextWanted = true;
      else if (this.iseditbale) this.beginNext();
    });
  }

  protected choosePlace(number: number, found: FoundPlace): void {
    const stop = createPlacesFromGooglePlaces(found);
    this.draft.choose(number, stop);
    // A first stop alone leads nowhere yet.
    if (number || this.draft.place().length > 1) this.createPath();
    else this.corridor.clearRoad();
    this.dropCorridor();
    this.circles.draw(this.map()!, number, stop);
  }

  protected addTextBox(): void {
    this.draft.addBox();
    this.step.set('place');
    this.focusBox(this.draft.boxes().length - 1);
  }

  protected removeTextBox(number: number): void {
    const index = this.draft.boxes().findIndex((box) => box.number === number);
    const { stop } = this.draft.boxes()[index];
    this.draft.removeBox(number);
    this.focusBox(index - 1);
    // The road doesn't lead over an empty box.
    if (!stop) {
      if (this.step() === 'place') this.step.set('stops');
      return;
    }
    this.createPath();
    this.dropCorridor();
    this.circles.remove(number);
  }

  /** Shows what will be saved. A corridor that stands already stays as it is, changes included. */
  protected createGeo(): void {
    if (this.corridor.path().length < 2 || this.hasUnchosen()) return;
    if (!this.corridor.polygon()) this.corridor.createGeo();
    this.step.set('fence');
  }

  protected reset(): void {
    this.step.set('stops');
    this.corridor.clearPolygon();
  }

  protected saved(): void {
    const { routeName, boxes, place } = this.draft;
    const [first] = boxes();
    if (!routeName() || !first.text) {
      this.toasts.uiWarn({ summary: 'Please select The route Name and Place' });
      return;
    }
    if (this.hasUnchosen()) return;
    const route = routeRecord(routeName(), place(), this.editRouteId);
    const stored = this.routes.createRoute(route);
    const request = (this.editRouteId === null ? this.news.adding(stored) : stored).pipe(
      // Known from here on: should its fences fail, the next try must not store a second route.
      tap((id) => (this.editRouteId = id)),
      switchMap((id) => this.saveGeoForWayPoints(id)),
      // The list has the route even if its fences are refused.
      finalize(() => this.news.edited()),
    );
    this.isNextWanted = false;
    this.submission.submit(request, (_, isShown) => {
      this.fencesSaved();
      if (this.isNextWanted && isShown) this.beginNext();
    });
  }

  private beginNext(): void {
    this.router.navigateByUrl(this.router.url, { onSameUrlNavigation: 'reload' });
  }

  private hasUnchosen(): boolean {
    const index = this.draft.unchosen();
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
    this.step.set('stops');
  }

  /** The fences as they are when the route is stored. */
  private saveGeoForWayPoints(routeId: Id): Observable<unknown> {
    const { boxes } = this.draft;
    const stops = boxes().flatMap(({ number, stop }) =>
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

  private show(route: RouteRecord, fences: GeofenceRecord[]): void {
    this.draft.show(route);
    const { circles, corridor } = readRouteFences(this.editRouteId!, fences, ({ name }) =>
      this.toasts.uiError({ summary: 'Error', detail: `The fence "${name}" could not be read.` }),
    );
    for (const [number, stop] of this.draft.place().entries()) {
      this.circles.draw(this.map()!, number, circles.get(number) ?? stop);
    }
    this.createPath();
    this.corridor.stored.set(corridor);
    if (this.corridor.path().length > 1) this.corridor.createGeo();
    this.step.set('stops');
  }

  private createPath(): void {
    const stops = this.draft.place();
    if (stops.length) this.corridor.findRoad(roadThrough(stops));
    else this.corridor.clearRoad();
  }

  /** Once the stops have changed it is out of date. */
  private dropCorridor(): void {
    this.corridor.stored.set(undefined);
    this.reset();
  }

  private focusBox(index: number): void {
    afterNextRender(() => this.inputs()[index]?.nativeElement.focus(), { injector: this.injector });
  }
}
