import { Injectable } from '@angular/core';
import { type Observable, map } from 'rxjs';

import type {
  BulkTemplate,
  DeviceRecord,
  GeofenceRecord,
  GeoPoint,
  Id,
  PaginationRequest,
  PaginationResponse,
  ResolvedAddress,
} from '../../../entity';
import { DeviceOperationsService } from './device-operations.service';
import { listOf } from './envelope';

@Injectable({ providedIn: 'root' })
export class DeviceManagerService extends DeviceOperationsService<DeviceRecord> {
  constructor() {
    super('devices', 'deviceId');
  }

  fetchDeviceList(request: PaginationRequest): Observable<PaginationResponse<DeviceRecord>> {
    return this.fetchPage(this.SERVICE_ROOT + this.PAGE, request);
  }

  saveDevice(device: DeviceRecord): Observable<unknown> {
    return this.send('POST', this.SERVICE_ROOT, device);
  }

  /** Hands on failures as they come, "no data" too. */
  updateDevice(device: DeviceRecord): Observable<unknown> {
    return this.sendRaw('PUT', this.at('/{id}', { id: device.deviceId }), device);
  }

  removeDevice(deviceId: Id): Observable<unknown> {
    return this.send('DELETE', this.at('/{id}', { id: deviceId }));
  }

  /** Hands on failures as they come, "no data" too. */
  fetchGeofenceDetails(deviceId: Id): Observable<GeofenceRecord[]> {
    return this.sendRaw('GET', this.at('/{id}/geofences', { id: deviceId })).pipe(
      map((data) => listOf(data)),
    );
  }

  /** Yields where to find an empty spreadsheet, such as "device_template.xlsx". */
  getBulkTemplateUrl(templateName: string): Observable<BulkTemplate> {
    return this.send(
      'GET',
      this.at('/downloadtemplate?templateName={templateName}', { templateName }),
    );
  }

  addressResolve(points: GeoPoint[]): Observable<ResolvedAddress[]> {
    return this.sendForList('POST', this.at('/addressresolver'), points);
  }
}
