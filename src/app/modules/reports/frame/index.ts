export { timeText } from '../../ui-components';
export {
  DAY,
  TIME,
  TIME_AND_DAY,
  clockText,
  daysText,
  hoursText,
  placeText,
  spanText,
} from './cells';
export { ReportCardComponent } from './report-card.component';
export { ReportList } from './report-list';
export { type DayFilter, type WindowFilter, reportQuery } from './report-query';
export { ReportTableComponent } from './report-table.component';
export { ReportDirective } from './report.directive';
export {
  type VehicleFilter,
  VehicleFilterComponent,
  requiredChoice,
  vehicleFilter,
} from './vehicle-filter.component';
