/*
 * Adds the report services to the API by handing it to six functions in turn, one for each group
 * of reports.
 */
import type { Domain } from '../core/services';
import { alertReports } from './alerts';
import { billingReports } from './billing';
import { busReports } from './buses';
import { deviceReports } from './devices';
import { summaryReports } from './summaries';
import { tripReports } from './trips';

export const reportOperations: Domain = ({ api }) => {
  tripReports(api);
  summaryReports(api);
  alertReports(api);
  deviceReports(api);
  billingReports(api);
  busReports(api);
};
