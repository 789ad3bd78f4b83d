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
  EMPTY,
  type Observable,
  concat,
  concatMap,
  defaultIfEmpty,
  filter,
  finalize,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
} from 'rxjs';

import { maps } from '../../../../platform/maps';
import type { GeofenceRecord, Id, RouteRecord, ServiceError } from '../../../entity';
import { Commands, NotificationUtilService, watchChanges } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import {
  GeofenceManagerService,
  RouteManagerService,
  allRows,
  onStored,
  refused,
} from '../../backend/services';
import { type FoundPlace, PlaceSearchDirective, mapsLoading } from '../../tracker';
import {
  FieldComponent,
  LoadStateComponent,
  NoRecordComponent,
  latest,
  submission,
} from '../../ui-components';
import { RouteNews } from '../fence-and-route-news';
import { RouteDraft } from './route-draft';
import { RouteOnMap } from './route-on-map';
import { createPlacesFromGooglePlaces, routeRecord } from './stops';
import { TripTracerComponent } from './trip-tracer.component';

interface StoredRoute {
  route: RouteRecord;
  fences: GeofenceRecord[];
}

const courseOf = ({ route, fences }: StoredRoute) =>
  JSON.stringify([route.stoppagePoints, fences.map(({ polygon }) => polygon)]);
const stopsOf = ({ stoppagePoints }: RouteRecord) =>
  JSON.stringify(stoppagePoints?.map(({ name }) => name));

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
  private readonly toasts = inject(NotificationUtilService);
  private readonly news = inject(RouteNews);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly commands = inject(Commands);
  private readonly submission = submission();

  protected readonly draft = new RouteDraft();
  /** A new stop waits for its place; another one can be added; all is drawn as it will be saved. */
  protected readonly step = signal<'place' | 'stops' | 'fence'>('place');

  protected readonly onMap = new RouteOnMap(this.draft);

  /** None until the route is stored. */
  private routeId = inject(StateDataResolverService).getCurrentId('routeId');
  private readonly isNew = this.routeId === null;
  private saving: Observable<never> = EMPTY;
  /** What is stored, as far as this editor's user knows, and how that was drawn. */
  private readonly seen: {
    routeName: string;
    /** A name was sent without an answer: it may be stored at any time. */
    isNameUnsure?: boolean;
    /** None after a save: what is read then is this editor's own work. */
    course?: string;
    /** Should that reading fail, others may change the stops before the next one. */
    stops: string[];
    drawn: string;
  } = { routeName: '', course: '', stops: [], drawn: this.onMap.asText() };
  /** The new route as it may be stored by now. */
  private sent: RouteRecord[] = [];

  protected readonly stored = latest(
    (id: Id) => this.fetchRoute(id).pipe(tap((found) => this.show(found))),
    () => !this.submission.isSubmitting() && !this.isRenamed() && !this.isRedrawn(),
  );
  protected readonly isLoading = computed(
    () => this.stored.state() === 'loading' || this.submission.isSubmitting(),
  );
  /** The map is built first, where it will be seen; the empty form around it says nothing yet. */
  protected readonly isUnread = computed(() => !this.isNew && this.stored.state() === 'idle');
  /** Saving an empty form would overwrite the route. */
  protected readonly isMissing = computed(
    () => !this.isNew && ['empty', 'failed'].includes(this.stored.state()),
  );

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly inputs = viewChildren<unknown, ElementRef<HTMLElement>>(PlaceSearchDirective, {
    read: ElementRef,
  });
  protected readonly loading = mapsLoading(() => this.loadFenceData());

  constructor() {
    watchChanges(() => this.isRenamed() || this.isRedrawn());
    inject(DestroyRef).onDestroy(() => this.onMap.corridor.clearRoad());
    // Saving may hide the map for less than a frame, which it would not notice by itself.
    afterRenderEffect(() => {
      this.isLoading();
      const map = this.onMap.map();
      if (map) maps().event.trigger(map, 'resize');
    });
    // "Add" stays in sight and leads here. Once all of this route is stored, it begins the next one.
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationSkipped && this.isNew),
        switchMap(() => concat(this.saving, of(null))),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        if (this.routeId === null || this.isRenamed() || this.isRedrawn()) return;
        this.router.navigateByUrl(this.router.url, { onSameUrlNavigation: 'reload' });
      });
  }

  protected choosePlace(number: number, found: FoundPlace): void {
    // What is being stored stays as it is. The stop is still to be chosen.
    if (this.submission.isSubmitting()) return;
    const stop = createPlacesFromGooglePlaces(found);
    this.draft.choose(number, stop);
    // A first stop alone leads nowhere yet.
    if (number || this.draft.place().length > 1) this.onMap.findRoad();
    else this.onMap.corridor.clearRoad();
    this.onMap.drawCircle(number, stop);
    this.onMap.dropCorridor();
    this.step.set('stops');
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
    this.onMap.findRoad();
    this.onMap.circles.remove(number);
    this.onMap.dropCorridor();
    this.step.set('stops');
  }

  /** Shows what will be saved. A corridor that stands already stays as it is, changes included. */
  protected createGeo(): void {
    if (!this.hasUnchosen() && this.onMap.drawFences()) this.step.set('fence');
  }

  protected reset(): void {
    this.step.set('stops');
    this.onMap.corridor.clearPolygon();
  }

  protected saved(): void {
    const { routeName, boxes } = this.draft;
    const [first] = boxes();
    if (!routeName() || !first.text) {
      this.toasts.uiWarn({ summary: 'Please select The route Name and Place' });
      return;
    }
    if (this.hasUnchosen()) return;
    const request = this.findStored().pipe(
      switchMap((id) => {
        if (id === null) return this.store(null, false);
        const stored = onStored(this.fetchRoute(id), (now) => this.change(now));
        return this.commands.inTurn(['route', id], stored);
      }),
    );
    this.saving = this.submission.submit(request, (hadFences) => {
      this.seen.drawn = this.onMap.asText();
      const isCreated = this.isNew && !hadFences;
      const detail = isCreated ? 'Route Created' : 'Route Updated';
      this.toasts.uiSuccess({ summary: 'Success', detail });
      if (isCreated) this.step.set('stops');
    });
  }

  /** The id of the route to change; none for a new one. */
  private findStored(): Observable<Id | null> {
    const { routeId, sent } = this;
    if (!this.isNew || !sent.length) return of(routeId);
    const drawn = routeRecord(this.draft.routeName(), this.draft.place(), null);
    // Whoever writes another name and chooses other stops means the next route.
    const isNext = sent.every(
      (one) => drawn.routeName !== one.routeName && stopsOf(drawn) !== stopsOf(one),
    );
    if (isNext) return of(null);
    // It stands in the list since, where others may have removed it.
    return allRows((page) => this.routes.fetchRouteList(page), 'routeId').pipe(
      map((routes) => routes.find((route) => `${route.routeId}` === `${routeId}`)?.routeId ?? null),
    );
  }

  private change(now: StoredRoute): Observable<boolean> {
    this.show(now);
    if (this.step() !== 'fence') this.createGeo();
    return this.step() === 'fence' && this.seen.course === courseOf(now)
      ? this.store(this.routeId, now.fences.length > 0)
      : refused('Somebody has changed this route meanwhile. Please open it once more.');
  }

  /** Yields whether its fences took the place of others. */
  private store(routeId: Id | null, hadFences: boolean): Observable<boolean> {
    const route = routeRecord(this.draft.routeName(), this.draft.place(), routeId);
    const stored = this.routes.createRoute(route).pipe(
      tap({
        next: (id) => {
          // Known from here on: should its fences fail, the next try must not store a second route.
          this.routeId = id;
          this.sent = [route];
          this.seen.routeName = route.routeName;
          this.seen.isNameUnsure = false;
          this.seen.stops = [stopsOf(route)];
        },
        error: ({ isOutcomeUnknown }: ServiceError) => {
          if (!isOutcomeUnknown) return;
          this.seen.isNameUnsure = this.isRenamed();
          this.seen.stops.push(stopsOf(route));
          if (routeId !== null) this.sent.push(route);
        },
      }),
    );
    return (routeId === null ? this.news.adding(stored) : stored).pipe(
      switchMap((id) => {
        const fences = this.onMap.fences(id);
        return hadFences ? this.geofences.editBatch(fences) : this.geofences.saveBatch(fences);
      }),
      map(() => hadFences),
      finalize(() => {
        this.seen.course = undefined;
        if (this.routeId !== null) this.stored.refresh(this.routeId);
      }),
    );
  }

  private hasUnchosen(): boolean {
    const index = this.draft.unchosen();
    if (index < 0) return false;
    this.toasts.uiWarn({ summary: `Please choose stop ${index + 1} from the list of places` });
    this.focusBox(index);
    return true;
  }

  private loadFenceData(): void {
    this.onMap.open(this.area().nativeElement);
    if (!this.isNew) this.stored.ask(this.routeId!);
  }

  private fetchRoute(id: Id): Observable<StoredRoute> {
    return forkJoin({
      // One that came without its stops would lose them when it is saved.
      route: this.routes.fetchOneRoute(id).pipe(
        concatMap((found) => found.slice(0, 1)),
        filter(({ stoppagePoints }) => !!stoppagePoints),
      ),
      fences: this.routes.fetchRouteGeofence(id).pipe(defaultIfEmpty([])),
    });
  }

  /** What the user has changed stays. */
  private show(found: StoredRoute): void {
    const { routeName, stoppagePoints } = found.route;
    if (!this.isRenamed()) {
      this.draft.routeName.set(routeName);
      this.seen.routeName = routeName;
    }
    const [course, stops] = [courseOf(found), stopsOf(found.route)];
    const hasMissed = this.stored.isOld() || this.stored.state() === 'failed';
    if (!hasMissed || this.seen.stops.includes(stops)) this.seen.course ??= course;
    if (this.seen.course === course || this.isRedrawn()) return;
    this.draft.show(stoppagePoints!);
    this.onMap.show(this.routeId!, found.fences);
    this.step.set('stops');
    this.seen.course = course;
    this.seen.stops = [stops];
    this.sent.push(found.route);
    this.seen.drawn = this.onMap.asText();
  }

  private isRenamed(): boolean {
    return !!this.seen.isNameUnsure || this.draft.routeName() !== this.seen.routeName;
  }

  private isRedrawn(): boolean {
    return this.onMap.asText() !== this.seen.drawn;
  }

  private focusBox(index: number): void {
    afterNextRender(() => this.inputs()[index]?.nativeElement.focus(), { injector: this.injector });
  }
}
