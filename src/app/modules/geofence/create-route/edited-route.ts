import { inject } from '@angular/core';
import {
  type Observable,
  catchError,
  concatMap,
  defaultIfEmpty,
  filter,
  finalize,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
  throwError,
} from 'rxjs';

import type { GeofenceRecord, Id, RouteRecord, ServiceError } from '../../../entity';
import { Commands } from '../../../utils';
import {
  GeofenceManagerService,
  RouteManagerService,
  allRows,
  onStored,
  refused,
} from '../../backend/services';
import { latest, submission } from '../../ui-components';
import { RouteNews } from '../fence-and-route-news';
import type { RouteDraft } from './route-draft';
import type { RouteOnMap } from './route-on-map';
import { routeRecord } from './stops';

interface StoredRoute {
  route: RouteRecord;
  fences: GeofenceRecord[];
}

const courseOf = ({ route, fences }: StoredRoute) =>
  JSON.stringify([route.stoppagePoints, fences.map(({ polygon }) => polygon)]);
const stopsOf = ({ stoppagePoints }: RouteRecord) =>
  JSON.stringify(stoppagePoints?.map(({ name }) => name));

/** The stored route behind the panel and the map: reads it, tells what was changed, and saves it. */
export class EditedRoute {
  private readonly routes = inject(RouteManagerService);
  private readonly geofences = inject(GeofenceManagerService);
  private readonly commands = inject(Commands);
  private readonly news = inject(RouteNews);
  private readonly submission = submission();
  readonly isSaving = this.submission.isSubmitting;
  readonly isNew: boolean;

  /**
   * The route as it may be stored by now: first as its user knows it, then as it was sent since
   * without an answer. A new one has no id.
   */
  private known: RouteRecord[];
  /** The stops and fences as they were read last; none between a save and the next reading. */
  private course?: string;
  /** The map as it was drawn when it showed just that. */
  private drawn: string;

  readonly stored = latest(
    (id: Id) =>
      this.fetch(id).pipe(
        tap((found) => {
          const hasMissed = this.stored.isOld() || this.stored.state() === 'failed';
          this.show(found, !hasMissed);
        }),
      ),
    () => !this.isSaving() && !this.isChanged(),
  );

  /** `id`: none for a new route. */
  constructor(
    id: Id | null,
    private readonly draft: RouteDraft,
    private readonly onMap: RouteOnMap,
  ) {
    this.isNew = id === null;
    this.known = [routeRecord('', [], id)];
    this.drawn = onMap.asText();
  }

  /** None until the route is stored. */
  id(): Id | null {
    return this.known[0].routeId ?? null;
  }

  isChanged(): boolean {
    return this.isRenamed() || this.isRedrawn();
  }

  /** `saved` hears whether the route had fences before. */
  save(saved: (hadFences: boolean) => void): void {
    // An earlier reading would put back what was there then.
    this.stored.stop();
    const request = this.findStored().pipe(
      switchMap((id) => {
        if (id === null) return this.store(null, false);
        const stored = onStored(this.fetch(id), (now) => this.change(id, now));
        return this.commands.inTurn(['route', id], stored);
      }),
    );
    this.submission.submit(request, saved);
  }

  /** The id of the route to change; none if this is to be stored as a new one. */
  private findStored(): Observable<Id | null> {
    const id = this.id();
    if (!this.isNew || id === null) return of(id);
    const drawn = this.asRecord(id);
    // Whoever writes another name and chooses other stops means the next route.
    const isNext = this.known.every(
      (one) => one.routeName !== drawn.routeName && stopsOf(one) !== stopsOf(drawn),
    );
    if (isNext) return of(null);
    // It stands in the list since, where others may have removed it.
    return allRows((page) => this.routes.fetchRouteList(page), 'routeId').pipe(
      map((routes) => routes.find(({ routeId }) => `${routeId}` === `${id}`)?.routeId ?? null),
    );
  }

  private change(id: Id, now: StoredRoute): Observable<boolean> {
    this.show(now);
    // Its stops may just have been drawn anew.
    if (this.draft.step() !== 'fence') this.onMap.drawFences();
    return this.draft.step() === 'fence' && this.course === courseOf(now)
      ? this.store(id, now.fences.length > 0)
      : refused('Somebody has changed this route meanwhile. Please open it once more.');
  }

  private store(routeId: Id | null, hadFences: boolean): Observable<boolean> {
    const route = this.asRecord(routeId);
    const stored = this.routes.createRoute(route).pipe(
      tap({
        next: (id) => {
          // Known from here on: should its fences fail, the next try must not store a second route.
          this.known = [{ ...route, routeId: id }];
          this.course = undefined;
        },
        error: ({ isOutcomeUnknown }: ServiceError) => {
          if (!isOutcomeUnknown || routeId === null) return;
          this.known.push(route);
          this.course = undefined;
        },
      }),
    );
    return (routeId === null ? this.news.adding(stored) : stored).pipe(
      switchMap((id) => this.storeFences(id, hadFences)),
      map(() => {
        this.drawn = this.onMap.asText();
        return hadFences;
      }),
      finalize(() => {
        const id = this.id();
        if (id !== null) this.stored.refresh(id);
      }),
    );
  }

  private storeFences(id: Id, hadFences: boolean): Observable<unknown> {
    const fences = this.onMap.fences(id);
    const request = hadFences ? this.geofences.editBatch(fences) : this.geofences.saveBatch(fences);
    return request.pipe(
      catchError((failure: ServiceError) => {
        const detail = `The route is stored, but not its fences: ${failure.detail}`;
        return throwError(() => (failure.isOutcomeUnknown ? failure : { ...failure, detail }));
      }),
    );
  }

  private fetch(id: Id): Observable<StoredRoute> {
    return forkJoin({
      // One that came without its stops would lose them when it is saved.
      route: this.routes.fetchOneRoute(id).pipe(
        concatMap((found) => found.slice(0, 1)),
        filter(({ stoppagePoints }) => !!stoppagePoints),
      ),
      fences: this.routes.fetchRouteGeofence(id).pipe(defaultIfEmpty([])),
    });
  }

  /** What the user has changed stays. `isNext`: no reading has failed since the last one. */
  private show(found: StoredRoute, isNext = false): void {
    const { routeName, stoppagePoints } = found.route;
    const learn = (part: Partial<RouteRecord>) =>
      (this.known = this.known.map((one) => ({ ...one, ...part })));
    if (!this.isRenamed()) {
      this.draft.routeName.set(routeName);
      learn({ routeName });
    }
    const course = courseOf(found);
    const isRedrawn = this.isRedrawn();
    // After a save it is this user's own work, as far as it was stored, if it has the stops he sent.
    const hasSentStops = this.known.some((one) => stopsOf(one) === stopsOf(found.route));
    if (hasSentStops && (isNext || isRedrawn)) this.course ??= course;
    if (isRedrawn || this.course === course) return;
    learn({ stoppagePoints });
    this.draft.show(stoppagePoints!);
    this.onMap.show(this.id()!, found.fences);
    this.course = course;
    this.drawn = this.onMap.asText();
  }

  private isRenamed(): boolean {
    return this.known.some(({ routeName }) => routeName !== this.draft.routeName());
  }

  private isRedrawn(): boolean {
    return this.onMap.asText() !== this.drawn;
  }

  private asRecord(routeId: Id | null): RouteRecord {
    return routeRecord(this.draft.routeName(), this.draft.place(), routeId);
  }
}
