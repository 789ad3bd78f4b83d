import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  BulkTemplate,
  Driver,
  GeofenceRecord,
  Id,
  PaginationRequest,
  PaginationResponse,
} from '../../../entity';
import { DeviceOperationsService } from './device-operations.service';

@Injectable({ providedIn: 'root' })
export class DriverManagerService extends DeviceOperationsService<Driver> {
  constructor() {
    super('drivers', 'driverId');
  }

  fetchDriverList(request: PaginationRequest): Observable<PaginationResponse<Driver>> {
    return this.fetchPage(this.SERVICE_ROOT + this.PAGE, request);
  }

  saveDriver(driver: Driver): Observable<unknown> {
    return this.send('POST', this.SERVICE_ROOT, driver);
  }

  /** Updates a driver. Hands on failures as they come, "no data" too. */
  updateDevice(driver: Driver): Observable<unknown> {
    return this.sendRaw('PUT', this.at('/{id}', { id: driver.driverId }), driver);
  }

  removeDriver(driverId: Id): Observable<unknown> {
    return this.send('DELETE', this.at('/{id}', { id: driverId }));
  }

  fetchGeofenceDetails(driverId: Id): Observable<GeofenceRecord[]> {
    return this.sendForList('GET', this.at('/{id}/geofences', { id: driverId }));
  }

  getBulkTemplateUrl(): Observable<BulkTemplate> {
    return this.send('GET', this.at('/downloadtemplate'));
  }
}
