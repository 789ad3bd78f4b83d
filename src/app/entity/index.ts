export { ZorMessages } from './envelope';
export type { EnvelopeError, ServiceError, ServiceResponse } from './envelope';
export type { PaginationRequest, PaginationResponse, UploadHistoryRequest } from './pagination';
export type { EpochMs, Id, NumberText } from './values';
export type { NotificationDTO } from './notification';
export type { ToolbarLinkDTO } from './toolbar';
export type { WindowDimensions } from './layout';
export type { LayoutNode, RouteEntry, StateHandOver, ViewState } from './view';
export type {
  Email,
  Login,
  LoginUsing,
  MobileOtp,
  PasswordReset,
  PersonName,
  SchoolLogin,
  Tenant,
  TenantBootstrap,
  TenantPolicy,
  UserProfile,
} from './identity';
export type { RoleKey } from './roles';
export type { BatteryLastData, MqttCredential, MqttCredentials } from './broker';
export type {
  LastLocation,
  LiveTrackingStatus,
  MasterDataItem,
  NewVehicle,
  VehicleDeviceMapping,
  VehicleRecord,
  VehicleRouteChange,
  VehicleShare,
  VehicleShift,
  VehicleUnshare,
} from './vehicle';
export type { CurrentTripRequest, TripPoint, TripRow, TripTrace, TripWindowRequest } from './trip';
export type {
  DeviceRecord,
  EngineCommand,
  GeoLocationGoogle,
  GeoPoint,
  ResolvedAddress,
  ShareLinkRequest,
} from './device';
export type { Driver } from './driver';
export type { LivePosition, MapCenter, MapMarkerDTO } from './map';
export type {
  DeviceGeofence,
  GeofenceOverlay,
  GeofenceRecord,
  GeofenceShape,
  MapLocation,
} from './geofence';
export type {
  RouteStopTimes,
  RouteRecord,
  StopArrivalRequest,
  StopArrivalTimes,
  StopArrivals,
  StoppageMetaData,
  StoppagePoint,
  StoppageTimeRow,
  UserRouteMapping,
} from './route';
export type {
  AlertReportRow,
  AttendanceReportRequest,
  AttendanceReportRow,
  BillingReportRow,
  BusReportRow,
  DailyBusReportRow,
  DailySummaryRow,
  DeviceAllocationRow,
  DeviceLogAnswer,
  DeviceLogRecord,
  DeviceLogRequest,
  DeviceSummaryRow,
  MonthlySummaryRow,
  ReportKey,
  ReportPage,
  ReportRequest,
  SharedTripRow,
  StopReportRow,
  TripReportRow,
  VehicleStatusRow,
} from './report';
export type { AlertNotificationRecord, AlertTemplate } from './alert';
export type { BillingEarning, BillingExpense, BillingSummary, LiveStatusCounts } from './dashboard';
export type {
  Company,
  PasswordChange,
  ProfileImage,
  ProfileUpdate,
  StudentRegistration,
  SubUser,
  TariffUpdate,
  UserGroup,
  UserRegistration,
} from './user';
export type { School, Student } from './school';
export type { Contact, ContactGroup, ContactGroupChange } from './phonebook';
export type {
  BulkTemplate,
  DeviceUploadRecord,
  FileUpload,
  UserFileUpload,
  UserUploadBatch,
  UserUploadRecord,
} from './upload';
