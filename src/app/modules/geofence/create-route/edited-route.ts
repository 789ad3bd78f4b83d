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
const stopNamesOf = ({ stoppagePoints }: RouteRecord) =>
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
   * The route as it may be stored by now: first as its user knows it, then as it was sent since, each
   * time that no answer came. All have its id; a new one has none.
   */
  private known: RouteRecord[];
  /** The stops and fences as they were read last; none between a save and the next reading. */
  private lastRead?: string;
  /** The map as it was drawn when it showed just that. */
  private drawn: string;

  readonly stored = latest(
    (id: Id) => this.fetch(id).pipe(tap((found) => this.show(found))),
    () => !this.isSaving() && !this.isChanged(),
  );

  /** `id`: none for a new route. */
  constructor(
    id: Id | null,
    private readonly draft: RouteDraft,
    private readonly onMap: RouteOnMap,
  ) {
    this.isNew = id === null;
    this.known = [{ routeName: '', routeId: id ?? undefined }];
    this.drawn = onMap.asText();
  }

  /** None until the route is stored. */
  id(): Id | null {
    return this.known[0].routeId ?? null;
  }

  isChanged(): boolean {
    return this.isRenamed() || this.isRedrawn();
  }

  save(saved: (isCreated: boolean) => void): void {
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
      (one) => one.routeName !== drawn.routeName && stopNamesOf(one) !== stopNamesOf(drawn),
    );
    if (isNext) return of(null);
    // It stands in the list since, where others may have removed it.
    return allRows((page) => this.routes.fetchRouteList(page), 'routeId').pipe(
      map((routes) => routes.find(({ routeId }) => `${routeId}` === `${id}`)?.routeId ?? null),
    );
  }

  private change(id: Id, now: StoredRoute): Observable<boolean> {
    this.show(now);
    // What was just shown may lack some.
    return this.onMap.drawFences() && this.lastRead === courseOf(now)
      ? this.store(id, now.fences.length > 0)
      : refused('Somebody has changed this route meanwhile. Please open it once more.');
  }

  /** Yields whether it was created, which takes its fences too. */
  private store(routeId: Id | null, hadFences: boolean): Observable<boolean> {
    const route = this.asRecord(routeId);
    const stored = this.routes.createRoute(route).pipe(
      tap({
        next: (id) => {
          // Known from here on: should its fences fail, the next try must not store a second route.
          this.known = [{ ...route, routeId: id }];
          this.lastRead = undefined;
        },
        error: ({ isOutcomeUnknown }: ServiceError) => {
          if (!isOutcomeUnknown || routeId === null) return;
          this.known.push(route);
          this.lastRead = undefined;
        },
      }),
    );
    return (routeId === null ? this.news.adding(stored) : stored).pipe(
      switchMap((id) => this.storeFences(id, hadFences)),
      map(() => {
        this.drawn = this.onMap.asText();
        return this.isNew && !hadFences;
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

  /** What the user has changed stays. */
  private show(found: StoredRoute): void {
    const { routeName, stoppagePoints } = found.route;
    if (!this.isRenamed()) {
      this.draft.routeName.set(routeName);
      this.learn({ routeName });
    }
    if (this.isOwnWork(found)) this.lastRead ??= courseOf(found);
    if (this.isRedrawn() || this.lastRead === courseOf(found)) return;
    this.learn({ stoppagePoints });
    this.draft.show(stoppagePoints!);
    this.onMap.show(this.id()!, found.fences);
    this.lastRead = courseOf(found);
    this.drawn = this.onMap.asText();
  }

  /**
   * What is read after a save has the stops that were sent, unless somebody has changed them. If a
   * reading has failed since, he may have changed the fences alone: unless the user has drawn on, they
   * are shown.
   */
  private isOwnWork({ route }: StoredRoute): boolean {
    const hasMissed = this.stored.isOld() || this.stored.state() === 'failed';
    return (
      (!hasMissed || this.isRedrawn()) &&
      this.known.some((one) => stopNamesOf(one) === stopNamesOf(route))
    );
  }

  private learn(part: Partial<RouteRecord>): void {
    this.known = this.known.map((one) => ({ ...one, ...part }));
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
