export type { DialogAction, DialogContent } from './confirm-dialog/confirm-dialog.component';
export { ConfirmDialogService, type Confirmation } from './confirm-dialog/confirm-dialog.service';
export { DropDownDirective } from './directives/drop-down.directive';
export { LayerDirective } from './directives/layer.directive';
export { RipplerDirective } from './directives/rippler.directive';
export { ShowAuthedDirective } from './directives/show-authed.directive';
export { SwitchDirective } from './directives/switch.directive';
export { TimeAgoDirective } from './directives/time-ago.directive';
export { ModalComponent } from './modal/modal.component';
export { EmptyToDashPipe, emptyToDash } from './pipes/empty-to-dash.pipe';
export { GoogleAddressPipe } from './pipes/google-address.pipe';
export { KontsToKmphPipe } from './pipes/konts-to-kmph.pipe';
export { ValidateRegexPipe, ValidateRequiredPipe } from './pipes/validate.pipe';
export { UploadComponent } from './upload/upload.component';
export type { Choice } from './choices/choice';
export { ListBoxComponent } from './choices/list-box.component';
export { SearchSelectComponent } from './choices/search-select.component';
export { vehicleList } from './choices/vehicle-list';
export { VehicleSelectComponent } from './choices/vehicle-select.component';
export { ChartComponent } from './chart/chart.component';
export type { ChartOption } from './chart/drawn-chart.component';
export type { Column } from './data-table/column';
export {
  CellDirective,
  DataTableComponent,
  type ExportKind,
} from './data-table/data-table.component';
export { DateFieldComponent } from './date-field/date-field.component';
export { DateWindowComponent, dateWindow } from './date-window/date-window.component';
export { ReportFormValidators, twoYears } from './date-window/report-form-validators';
export { gradually } from './gradually';
export { type FlapForm, flapForm } from './flap-form/flap-form';
export { type Latest, type LoadState, latest } from './latest/latest';
export { LoadStateComponent } from './load-state/load-state.component';
export { MonthFieldComponent } from './month-field/month-field.component';
export { type PagedList, pagedList } from './paged-list/paged-list';
export { PagedListComponent } from './paged-list/paged-list.component';
export { PagerComponent } from './pager/pager.component';
export { PhoneFieldComponent } from './phone-field/phone-field.component';
export { type PhoneNumber, joinPhone, splitPhone } from './phone-field/phone-number';
export { BusyButtonComponent } from './form-parts/busy-button.component';
export { FieldComponent } from './form-parts/field.component';
export { PictureButtonComponent } from './form-parts/picture-button.component';
export { type Submission, submission } from './form-parts/submission';
export { type PhoneTabs, type RoleTab, RoleTabsComponent } from './role-tabs/role-tabs.component';
export { NoRecordComponent } from './stored-record/no-record.component';
export { storedRecord } from './stored-record/stored-record';
export { TimeFieldComponent } from './time-field/time-field.component';
export { type RouteArrivals, type StopArrival, StepsComponent } from './steps/steps.component';
