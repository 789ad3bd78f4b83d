import { Injectable } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import type { BillingSummary, LiveStatusCounts } from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { refuseList } from './envelope';

@Injectable({ providedIn: 'root' })
export class DashboardManagerService extends BaseHttpService {
  private readonly BILLING_SUMMARY = `${this.BASE_URL}billingsummary`;
  private readonly VEHICLE_SUMMARY = `${this.BASE_URL}vehicles/status`;

  fetchLiveStatus(): Observable<LiveStatusCounts> {
    return this.readFigures(this.VEHICLE_SUMMARY);
  }

  fetchBillingSummary(): Observable<BillingSummary> {
    return this.readFigures(this.BILLING_SUMMARY);
  }

  private readFigures<T>(url: string): Observable<T> {
    return this.send<T>('GET', url).pipe(tap((figures) => refuseList(figures)));
  }
}
