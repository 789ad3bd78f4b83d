import { Injectable } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import type { BillingSummary, LiveStatusCounts } from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { requireRecord } from './envelope';

@Injectable({ providedIn: 'root' })
export class DashboardManagerService extends BaseHttpService {
  private readonly BILLING_SUMMARY = `${this.BASE_URL}billingsummary`;
  private readonly VEHICLE_SUMMARY = `${this.BASE_URL}vehicles/status`;

  fetchLiveStatus(): Observable<LiveStatusCounts> {
    return this.send<LiveStatusCounts>('GET', this.VEHICLE_SUMMARY).pipe(
      tap((data) => requireRecord(data)),
    );
  }

  fetchBillingSummary(): Observable<BillingSummary> {
    return this.send<BillingSummary>('GET', this.BILLING_SUMMARY).pipe(
      tap((data) => requireRecord(data)),
    );
  }
}
