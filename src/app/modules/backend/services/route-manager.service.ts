import { Injectable } from '@angular/core';
import { type Observable, map } from 'rxjs';

import type {
  GeofenceRecord,
  Id,
  PaginationRequest,
  PaginationResponse,
  RouteRecord,
  StopArrivalRequest,
  StopArrivals,
  StoppageTimeRow,
  Student,
  UserRouteMapping,
} from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { fill } from './fill';
import { requireId } from './require-id';

@Injectable({ providedIn: 'root' })
export class RouteManagerService extends BaseHttpService {
  private readonly SERVICE_ROOT = `${this.BASE_URL}route`;
  private readonly CREATE_ROUTE = `${this.SERVICE_ROOT}/addroute`;
  private readonly FETCH_ROUTE_LIST_URL = `${this.SERVICE_ROOT}?p={p}&ps={ps}&st={st}`;
  private readonly FETCH_ROUTES = `${this.SERVICE_ROOT}/all`;
  private readonly FETCH_ONE_ROUTE = `${this.SERVICE_ROOT}/{id}`;
  private readonly DELETE_ROUTE = `${this.SERVICE_ROOT}/{id}`;
  private readonly FETCH_ROUTE_GEOFENCE = `${this.SERVICE_ROOT}/{id}/geofence`;
  private readonly FETCH_STOPPAGE_TIME = `${this.SERVICE_ROOT}/stoppage`;
  private readonly ADD_STOPPAGE_TIME = `${this.SERVICE_ROOT}/stoppage/time`;
  private readonly USER_ROUTE_MAPPING = `${this.SERVICE_ROOT}/mapping/user`;
  private readonly FETCH_ROUTE_STOPPAGE_MAPPED_USERS = `${this.SERVICE_ROOT}/{id}/{stoppageId}/users?schoolId={schoolId}`;

  fetchRouteList(request: PaginationRequest): Observable<PaginationResponse<RouteRecord>> {
    return this.fetchPage(this.FETCH_ROUTE_LIST_URL, request);
  }

  /** The schedules of all routes: for each route its stops, in the order of travel. */
  fetchroute(): Observable<StoppageTimeRow[][]> {
    return this.sendForList('GET', this.FETCH_ROUTES);
  }

  /** Yields a list of one. */
  fetchOneRoute(routeId: Id): Observable<RouteRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_ONE_ROUTE, { id: routeId }));
  }

  fetchRouteGeofence(routeId: Id): Observable<GeofenceRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_ROUTE_GEOFENCE, { id: routeId }));
  }

  /** Saves a new route, or with its `routeId` an existing one. Yields the id. */
  createRoute(route: RouteRecord): Observable<Id> {
    return this.send<Id | null>('POST', this.CREATE_ROUTE, route).pipe(
      map((id) => requireId(id ?? route.routeId)),
    );
  }

  delete(routeId: Id): Observable<unknown> {
    return this.send('DELETE', fill(this.DELETE_ROUTE, { id: routeId }));
  }

  /** When the buses came to their stops, and when they should have. */
  fetchStoppageTime(request: StopArrivalRequest): Observable<StopArrivals> {
    return this.sendForPage('POST', this.FETCH_STOPPAGE_TIME, request);
  }

  /** Saves the schedule of a route. */
  stoppageTime(schedule: StoppageTimeRow[]): Observable<unknown> {
    return this.send('POST', this.ADD_STOPPAGE_TIME, schedule);
  }

  mapUserRoute(mapping: UserRouteMapping): Observable<unknown> {
    return this.send('POST', this.USER_ROUTE_MAPPING, mapping);
  }

  /** The school's students who board at a stop. */
  fetchMappedUsers(routeId: Id, stoppageId: Id, schoolId: Id): Observable<Student[]> {
    const values = { id: routeId, stoppageId, schoolId };
    return this.sendForList('GET', fill(this.FETCH_ROUTE_STOPPAGE_MAPPED_USERS, values));
  }
}
