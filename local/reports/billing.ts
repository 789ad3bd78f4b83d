/*
 * Answers the billing report with one row for the invoice of the chosen month, or with no row if
 * there is none.
 */
import type { BillingReportRow } from '../../src/app/entity';
import { refuse } from '../core/answers';
import type { Service } from '../core/services';
import { invoiceOf } from '../invoice';
import { report } from './report';

export function billingReports(api: Service): void {
  report(api, 'billingreport', 'BILLING_REPORT', ({ user, fromDate, host }) => {
    // The month comes as its first instant in UTC.
    const month = new Date(fromDate ?? refuse('Please choose a month'));
    // Moves the UTC month to local midnight, which `invoiceOf` needs. Local getters would be wrong
    // west of Greenwich, where 1 March 0:00 UTC is still February.
    const invoice = invoiceOf(
      user,
      new Date(month.getUTCFullYear(), month.getUTCMonth()).getTime(),
    );
    return invoice
      ? [
          {
            invoiceNumber: invoice.number,
            invoiceDate: invoice.date,
            vehicleCount: invoice.vehicles.length,
            perDeviceRate: invoice.tariff,
            totalAmount: invoice.total,
            Url: `http://${host}${invoice.path}`,
          } satisfies BillingReportRow,
        ]
      : [];
  });
}
