/*
 * Reads and writes the alert settings of a single device and reads the notifications that alerts
 * have produced. Settings calls put the device id into their address with `fill` and pass the
 * request to the inherited senders. Notifications are not tied to a device: they come page by
 * page, with a separate call for their count.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  AlertNotificationRecord,
  AlertTemplate,
  Id,
  PaginationRequest,
  PaginationResponse,
} from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { fill } from './fill';

/** Which alerts a device raises, and those it raised. */
@Injectable({ providedIn: 'root' })
export class AlertManagerService extends BaseHttpService {
  private readonly GET_ALERTS = `${this.BASE_URL}devices/{id}/alert`;
  private readonly ADD_ALERTS = `${this.BASE_URL}devices/{id}/alert`;
  private readonly UPDATE_ALERTS = `${this.BASE_URL}devices/{id}/alert/{alert}`;
  private readonly GET_NOTIFICATION_DATA = `${this.BASE_URL}alerts/notifications?p={p}&ps={ps}&st={st}`;
  private readonly GET_NOTIFICATION_COUNT = `${this.BASE_URL}alerts/notifications/count`;

  /** The first record counts; a device without settings has none. */
  fetchAll(deviceId: Id): Observable<{ records: AlertTemplate[] }> {
    return this.sendForPage('GET', fill(this.GET_ALERTS, { id: deviceId }));
  }

  save(deviceId: Id, template: AlertTemplate): Observable<unknown> {
    return this.send('POST', fill(this.ADD_ALERTS, { id: deviceId }), template);
  }

  /**
   * The template's own `id` completes the address, so it has to be one that the server already
   * gave; a template without an id goes through `save`.
   */
  update(deviceId: Id, template: AlertTemplate): Observable<unknown> {
    const url = fill(this.UPDATE_ALERTS, { id: deviceId, alert: template.id });
    return this.send('PUT', url, template);
  }

  fetchNotifications(
    request: PaginationRequest,
  ): Observable<PaginationResponse<AlertNotificationRecord>> {
    return this.fetchPage(this.GET_NOTIFICATION_DATA, request);
  }

  /**
   * Yields an object whose `totalRecords` holds the number, not the bare number.
   */
  fetchNotificationsCount(): Observable<{ totalRecords: number }> {
    return this.send('GET', this.GET_NOTIFICATION_COUNT);
  }
}
