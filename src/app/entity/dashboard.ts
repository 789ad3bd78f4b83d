import type { PersonName } from './identity';
import type { NumberText } from './values';

/** Vehicles by status, as the server counts them. */
export interface LiveStatusCounts {
  start: number;
  idle: number;
  stop: number;
  no_status: number;
  never_data: number;
}

export interface BillingSummary {
  expense: BillingExpense;
  earning?: BillingEarning[];
}

/** Rupees. */
export interface BillingExpense {
  profit: number;
  tariff: NumberText;
  totalactivedevice: number;
  totalbill: number;
  totalRevenue: number;
}

/** What one client brings in. */
export interface BillingEarning {
  client: PersonName;
  totalDevice: number;
  activeDevice: number;
  tariff: number;
  bill: number;
}
