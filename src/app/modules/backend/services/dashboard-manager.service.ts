import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { BillingSummary, LiveStatusCounts } from '../../../entity';
import { BaseHttpService } from './base-http.service';

@Injectable({ providedIn: 'root' })
export class DashboardManagerService extends BaseHttpService {
  private readonly BILLING_SUMMARY = `${this.BASE_URL}billingsummary`;
  private readonly VEHICLE_SUMMARY = `${this.BASE_URL}vehicles/status`;

  fetchLiveStatus(): Observable<LiveStatusCounts> {
    return this.send('GET', this.VEHICLE_SUMMARY);
  }

  fetchBillingSummary(): Observable<BillingSummary> {
    return this.send('GET', this.BILLING_SUMMARY);
  }
}
