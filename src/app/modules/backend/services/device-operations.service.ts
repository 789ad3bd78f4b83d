import { type Observable, map, throwError } from 'rxjs';

import type {
  DeviceGeofence,
  DeviceUploadRecord,
  EngineCommand,
  FileUpload,
  Id,
  PaginationRequest,
  PaginationResponse,
  ShareLinkRequest,
  UploadHistoryRequest,
} from '../../../entity';
import { allRows } from './all-rows';
import { BaseHttpService } from './base-http.service';
import { requireText } from './envelope';
import { fill } from './fill';

/** What the API offers for devices and drivers alike, each below a path of its own. */
export abstract class DeviceOperationsService<T> extends BaseHttpService {
  protected readonly SERVICE_ROOT: string;
  protected readonly PAGE = '?p={p}&ps={ps}&st={st}';

  protected constructor(
    root: 'devices' | 'drivers',
    private readonly idKey: keyof T,
  ) {
    super();
    this.SERVICE_ROOT = this.BASE_URL + root;
  }

  /** Yields a list of one. */
  fetchOne(id: Id): Observable<T[]> {
    return this.sendForList('GET', this.at('/{id}', { id }));
  }

  /** All that no vehicle holds, whatever page is asked for. */
  unmappedDevices(_request?: PaginationRequest): Observable<PaginationResponse<T>> {
    const template = `${this.SERVICE_ROOT}/unmapped?p={p}&ps={ps}`;
    return allRows<T>((page) => this.fetchPage(template, page), this.idKey, 1000).pipe(
      map((records) => ({ page: 0, records, totalRecords: records.length })),
    );
  }

  updateGeoFenceDeviceMapping(geofence: DeviceGeofence): Observable<unknown> {
    const { deviceid, geofenceid, description, status } = geofence;
    const url = this.at('/{id}/geofences', { id: deviceid });
    return this.send('POST', url, { geofenceid, description, status });
  }

  removeDeviceGeofence({ deviceid, geofenceid }: DeviceGeofence): Observable<unknown> {
    const url = this.at('/{id}/geofences/{geofenceId}', { id: deviceid, geofenceId: geofenceid });
    return this.send('DELETE', url);
  }

  /** Uploads a spreadsheet of devices. */
  bulkUpload(file: FileUpload): Observable<unknown> {
    return this.send('POST', this.at('/upload'), file, 'upload');
  }

  getBulkUploadHistory(
    request: UploadHistoryRequest,
  ): Observable<PaginationResponse<DeviceUploadRecord>> {
    const template = `${this.BASE_URL}users/uploadhistory?p={p}&ps={ps}&s=historyId%20desc`;
    return this.sendForPage('GET', fill(template, { p: request.pageNumber, ps: request.pageSize }));
  }

  /** Yields a link under which anybody may follow the device for a while. */
  getSharingLink(deviceId: Id, window: ShareLinkRequest): Observable<string> {
    return this.send('POST', this.at('/{deviceId}/share', { deviceId }), window, 'read').pipe(
      map(requireText),
    );
  }

  updateEngine(deviceId: Id, command: { command: EngineCommand }): Observable<unknown> {
    return this.send('POST', this.at('/{deviceId}/mobilizer', { deviceId }), command);
  }

  fetchDeviceLastLocation(_imei: string): Observable<never> {
    return throwError(() => 'deprecated');
  }

  protected at(path: string, values: Record<string, unknown> = {}): string {
    return fill(this.SERVICE_ROOT + path, values);
  }
}
