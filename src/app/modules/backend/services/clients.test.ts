import { sends } from '../../../../testing';
import type { AlertTemplate, ReportRequest, UserRegistration } from '../../../entity';
import {
  AlertManagerService,
  ApplicationBackendService,
  DashboardManagerService,
  DeviceManagerService,
  DriverManagerService,
  GeofenceManagerService,
  PhonebookManagerService,
  ReportsManagerService,
  RouteManagerService,
  SchoolManagerService,
  SharingManagerService,
  StudentManagerService,
  UserManagementService,
  UserProfileManagerService,
  VehicleManagerService,
} from '.';

const page = { page: 2, pageSize: 10, searchText: 'A & B', sort: {}, searchParameter: {} };
const anyPage = { ...page, page: 0, searchText: '' };
const report: ReportRequest = { ...anyPage, toDate: null, fromDate: 5 };
const parent: UserRegistration = {
  mobile: '+91-9800000000',
  userName: 'mina',
  groupId: '4',
  applicationData: {
    company: { companyId: '3' },
    profile: { firstName: 'Mina' },
    tariff: '0',
  },
  email: '',
};
const vehicle = {
  deviceId: 9,
  vehicleNumber: 'HR-26',
  vehicleDisplayName: 'Van',
  ll: { latitude: 28.4, longitude: '77.0', speedKPH: 3 },
};

sends(VehicleManagerService, [
  [(c) => c.fetchVehicleList(page), 'GET api vehicles?p=2&ps=10&st=A%20%26%20B'],
  [(c) => c.fetchVehicleList({ ...anyPage, searchText: '..' }), 'GET api vehicles?p=0&ps=10&st=..'],
  [(c) => c.fetchOneVehicle('7/#?'), 'GET api vehicles/7%2F%23%3F'],
  [(c) => c.removeVehicle('..'), 'DELETE api vehicles/%252E%252E'],
  [
    (c) => c.addVehicle({ vehicleNumber: 'X' }),
    'POST api vehicles',
    { vehicleNumber: 'X', status: 'A' },
  ],
  [(c) => c.updateVehicle({ vehicleId: 7 }), 'PUT api vehicles/7', { vehicleId: 7 }],
  [(c) => c.removeVehicle(7), 'DELETE api vehicles/7'],
  [
    (c) => c.updateMapping({ vehicleId: 7, deviceId: 9, mappingStartDate: 5 }),
    'POST api vehicles/devices',
    { vehicleId: 7, deviceId: 9, mappingStartDate: 5 },
  ],
  [(c) => c.fetchDeviceMapping(7), 'GET api vehicles/7/devices'],
  [(c) => c.fetchAllVehicleStatusSummary(), 'POST api vehicles/getAllStatusSummary', {}],
  [
    (c) => c.fetchVehicleLastKnownLocation(7),
    'POST api location/getLast',
    { id: 7, idType: 'vehicle' },
  ],
  [
    (c) => c.monitorLastLocation({ ...anyPage, searchParameter: { uniqueId: 9 } }),
    'POST api devices/location/monitor',
    { page: 0, pageSize: 10, searchText: '', sort: {}, searchParameter: { uniqueId: 9 } },
  ],
  [
    (c) => c.fetchCurrentTrip({ uniqueId: '9', date: 5 }),
    'GET api devices/9/trips/currenttrip?rt=array&zl=1&date=5',
  ],
  [(c) => c.fetchVehiclesForUser('u'), 'POST api vehicles/user', { userId: 'u' }],
  [
    (c) => c.shareVehicles({ fromUserId: 'u', toUserIds: ['v'], vehicleIds: ['7'] }),
    'POST api vehicles/share',
    { fromUserId: 'u', toUserIds: ['v'], vehicleIds: ['7'] },
  ],
  [
    (c) => c.shiftVehicles({ fromUserId: 'u', toUserId: 'v', vehicleIds: ['7'] }),
    'POST api vehicles/shift',
    { fromUserId: 'u', toUserId: 'v', vehicleIds: ['7'] },
  ],
  [
    (c) => c.unshareVehicles({ fromUserId: 'u', vehicleIds: ['7'] }),
    'POST api vehicles/unshare',
    { fromUserId: 'u', vehicleIds: ['7'] },
  ],
  [(c) => c.fetchRouteMapping(7), 'GET api vehicles/7/route'],
  [(c) => c.fetchVehicleMappedRoutes(7), 'GET api vehicles/7/route/mapping'],
  [
    (c) => c.mapUnmapRoute(7, { unMapRouteIds: [], mapRouteIds: ['2'] }),
    'POST api vehicles/7/route/mapping',
    { unMapRouteIds: [], mapRouteIds: ['2'] },
  ],
  [(c) => c.fetchLiveTrackingStatus(7), 'GET api vehicles/7/trackingstatus'],
  [(c) => c.fetchVehicleModelList(), 'GET assets/stub/master_data/vehicle-model-master.json'],
  [
    (c) => c.fetchVehicleBusModelList(),
    'GET assets/stub/master_data/vehicle-model-bus-master.json',
  ],
]);

const fence = { deviceid: 9, geofenceid: ['5'], description: '', status: 'A' };
const file = { b64Data: 'data:,', uploadFileName: 'a b.xlsx' };
const window = { startDate: 1, endDate: 2 };
const stop = { command: { engineResume: false, engineStop: true } };

sends(DeviceManagerService, [
  [(c) => c.fetchDeviceList(page), 'GET api devices?p=2&ps=10&st=A%20%26%20B'],
  [(c) => c.fetchOne(9), 'GET api devices/9'],
  [(c) => c.saveDevice({ name: 'N' }), 'POST api devices', { name: 'N' }],
  [(c) => c.updateDevice({ deviceId: 9 }), 'PUT api devices/9', { deviceId: 9 }],
  [(c) => c.removeDevice(9), 'DELETE api devices/9'],
  [(c) => c.unmappedDevices(page), 'GET api devices/unmapped?p=0&ps=1000'],
  [(c) => c.fetchGeofenceDetails(9), 'GET api devices/9/geofences'],
  [
    (c) => c.updateGeoFenceDeviceMapping(fence),
    'POST api devices/9/geofences',
    { geofenceid: ['5'], description: '', status: 'A' },
  ],
  [
    (c) => c.removeDeviceGeofence({ deviceid: 9, geofenceid: 5 }),
    'DELETE api devices/9/geofences/5',
  ],
  [
    (c) => c.getBulkTemplateUrl('device_template.xlsx'),
    'GET api devices/downloadtemplate?templateName=device_template.xlsx',
  ],
  [(c) => c.bulkUpload(file), 'POST api devices/upload', file],
  [
    (c) => c.getBulkUploadHistory({ pageNumber: 1, pageSize: 10 }),
    'GET api users/uploadhistory?p=1&ps=10&s=historyId%20desc',
  ],
  [(c) => c.getSharingLink(9, window), 'POST api devices/9/share', { startDate: 1, endDate: 2 }],
  [
    (c) => c.updateEngine(9, stop),
    'POST api devices/9/mobilizer',
    { command: { engineResume: false, engineStop: true } },
  ],
  [
    (c) => c.addressResolve([{ latitude: 1, longitude: 2 }]),
    'POST api devices/addressresolver',
    [{ latitude: 1, longitude: 2 }],
  ],
]);

sends(DriverManagerService, [
  [(c) => c.fetchDriverList(page), 'GET api drivers?p=2&ps=10&st=A%20%26%20B'],
  [(c) => c.fetchOne(3), 'GET api drivers/3'],
  [(c) => c.saveDriver({ name: 'N' }), 'POST api drivers', { name: 'N' }],
  [(c) => c.updateDevice({ driverId: 3 }), 'PUT api drivers/3', { driverId: 3 }],
  [(c) => c.removeDriver(3), 'DELETE api drivers/3'],
  [(c) => c.unmappedDevices(), 'GET api drivers/unmapped?p=0&ps=1000'],
  [(c) => c.fetchGeofenceDetails(3), 'GET api drivers/3/geofences'],
  [(c) => c.getBulkTemplateUrl(), 'GET api drivers/downloadtemplate'],
  [
    (c) => c.getBulkUploadHistory({ pageNumber: 0, pageSize: 10 }),
    'GET api users/uploadhistory?p=0&ps=10&s=historyId%20desc',
  ],
]);

sends(GeofenceManagerService, [
  [(c) => c.fetchAll(), 'GET api geofences?p=0&ps=10000&s=name%20asc'],
  [(c) => c.fetchOne(5), 'GET api geofences/5'],
  [(c) => c.save({ name: 'N' }), 'POST api geofences', { name: 'N', description: '' }],
  [(c) => c.put({ geofenceid: 5 }), 'PUT api geofences/5', { geofenceid: 5 }],
  [(c) => c.delete(5), 'DELETE api geofences/5'],
  [
    (c) => c.saveBatch([{ name: 'N' }]),
    'POST api geofences/batch',
    { geofenceData: [{ name: 'N', description: '' }] },
  ],
  [
    (c) => c.editBatch([{ description: 'D' }]),
    'PUT api geofences/batch',
    { geofenceData: [{ description: 'D' }] },
  ],
  [
    (c) => c.updateGeoFenceService(vehicle),
    'POST api geofences/parking',
    {
      latitude: 28.4,
      longitude: '77.0',
      deviceId: '9',
      vehicleName: 'Van',
      vehicleNumber: 'HR-26',
    },
  ],
  [
    (c) => c.disableGeoFenceService(vehicle),
    'POST api geofences/parking/disable',
    { latitude: 28.4, longitude: '77.0', deviceId: '9' },
  ],
  [
    (c) => c.updateAutoParking(vehicle, false),
    'POST api geofences/parking/updateautoparking',
    { deviceId: '9', vehicleName: 'Van', vehicleNumber: 'HR-26', autoParking: false },
  ],
]);

const arrivals = { routeIds: [2], fromDate: 5, shift: 'morning' };
const boarding = {
  vehicleId: 7,
  routeId: 2,
  stoppageName: 'Gate',
  mapUserIds: ['u'],
  unmapUserIds: [],
  stoppageId: 3,
};

sends(RouteManagerService, [
  [(c) => c.fetchRouteList(page), 'GET api route?p=2&ps=10&st=A%20%26%20B'],
  [(c) => c.fetchroute(), 'GET api route/all'],
  [(c) => c.fetchOneRoute(2), 'GET api route/2'],
  [(c) => c.fetchRouteGeofence(2), 'GET api route/2/geofence'],
  [(c) => c.createRoute({ routeName: 'R' }), 'POST api route/addroute', { routeName: 'R' }],
  [(c) => c.delete(2), 'DELETE api route/2'],
  [(c) => c.fetchStoppageTime(arrivals), 'POST api route/stoppage', arrivals],
  [
    (c) => c.stoppageTime([{ priorityId: 1, routeId: 2 }]),
    'POST api route/stoppage/time',
    [{ priorityId: 1, routeId: 2 }],
  ],
  [(c) => c.mapUserRoute(boarding), 'POST api route/mapping/user', boarding],
  [(c) => c.fetchMappedUsers(7, 3, 12), 'GET api route/7/3/users?schoolId=12'],
]);

const swipes = {
  iDisplayStart: 0,
  iDisplayLength: 10000,
  dt_start: '2017-3-4 0:0:0',
  dt_end: '2017-3-5 9:7:3',
  ibus_no: '',
  c_details: '',
  iroute_name: '',
};
const trip = { uniqueId: '9', startTime: 5, endTime: '6' };

sends(ReportsManagerService, [
  [(c) => c.fetchDayReport(report), 'POST api reports/dayreport', report],
  [(c) => c.fetchDayReportRoadApi(report), 'POST api reports/dayreportroadapi', report],
  [(c) => c.fetchDriverDayReport(report), 'POST api reports/driverdayreport', report],
  [(c) => c.fetchStopsReport(report), 'POST api reports/stopsreport', report],
  [(c) => c.fetchAlertsReport(report), 'POST api reports/alertsreport', report],
  [(c) => c.fetchShareTripReport(report), 'POST api reports/sharetripreport', report],
  [(c) => c.fetchDailySummaryReport(report), 'POST api reports/dailysummaryreport', report],
  [(c) => c.fetchMonthlySummaryReport(report), 'POST api reports/summaryreport', report],
  [(c) => c.fetchVehicleStatusReport(report), 'POST api reports/vehiclestatusreport', report],
  [(c) => c.fetchDeviceStatusReport({ imei: '1' }), 'POST api reports/devicelog', { imei: '1' }],
  [(c) => c.fetchDeviceSummaryReport(report), 'POST api reports/devicesummaryreport', report],
  [(c) => c.fetchDeviceAllocationReport(report), 'POST api reports/deviceallocationreport', report],
  [(c) => c.fetchBillingReport(report), 'POST api reports/billingreport', report],
  [(c) => c.fetchDailyBusReportApi(report), 'POST api reports/dailybusreport', report],
  [(c) => c.fetchDailyBusRdsReportApi(report), 'POST api reports/busreport', report],
  [(c) => c.fetchAttendanceReport(swipes), 'POST api reports/studentattendancereport', swipes],
  [(c) => c.fetchXlsxDayReport(report), 'POST api reports/dayreport/download', report],
  [(c) => c.fetchXlsxStopsReport(report), 'POST api reports/stopsreport/download', report],
  [(c) => c.fetchXlsxAlertReport(report), 'POST api reports/alertsreport/download', report],
  [
    (c) => c.fetchDetailTrip(trip),
    'POST api devices/9/trips/details',
    { startTime: 5, endTime: '6' },
  ],
  [
    (c) => c.fetchNearestdetails(trip),
    'POST api devices/9/trips/nearestdetails',
    { startTime: 5, endTime: '6' },
  ],
]);

sends(UserManagementService, [
  [(c) => c.getMyUsers(), 'GET api users'],
  [(c) => c.getOneUser('u'), 'GET api users/u'],
  [
    (c) => c.updateOneUser({ tariff: 1.5, userId: 'u' }),
    'PUT api users',
    { tariff: 1.5, userId: 'u' },
  ],
  [(c) => c.sendUserTokenToServer('P'), 'POST api users/token', { token: 'P' }],
  [(c) => c.getMyCompanies(), 'GET api company'],
  [(c) => c.addUser(parent), 'POST iam user/register/application', parent],
  [(c) => c.addUserWithoutPassword(parent), 'POST iam user/register/nopassword', parent],
  [(c) => c.fetchSubGroups(), 'GET iam group/sub'],
  [
    (c) => c.bulkUpload({ ...file, groupId: '4' }),
    'POST iam user/bulk/upload',
    { fileName: 'a b.xlsx', base64Data: 'data:,', groupId: '4' },
  ],
  [(c) => c.fetchUploadHistory(), 'GET iam user/bulk'],
  [(c) => c.fetchSuccessUploadHistory('8'), 'GET iam user/bulk/8/success'],
  [(c) => c.fetchFailedUploadHistory('8'), 'GET iam user/bulk/8/failed'],
]);

const profile = {
  b64ImageData: 'data:,',
  deleteimageflag: 'false',
  profile: { firstname: 'Mina' },
  uploadFileName: 'u',
};
const newPassword = { password: 'longenough', confirmPassword: 'longenough' };

sends(UserProfileManagerService, [
  [(c) => c.updateUserProfile(profile), 'PUT api users/profile', profile],
  [(c) => c.updateUserPassword(newPassword), 'POST iam password/change', newPassword],
]);

sends(SchoolManagerService, [
  [(c) => c.fetchSchools(), 'GET api school/all'],
  [(c) => c.fetchAllSchool(), 'GET api school/all'],
  [(c) => c.fetchSchoolUsers(12), 'GET api school/12/users'],
  [(c) => c.fetchStudent(anyPage), 'GET api student?p=0&ps=10&st='],
  [(c) => c.fetchOneStudent('u', page), 'GET api student/u'],
  [(c) => c.saveStudent(parent), 'POST iam user/register/nopassword', parent],
  [(c) => c.editStudent({ studentId: '6' }), 'POST api student', { studentId: '6' }],
]);

sends(StudentManagerService, [[(c) => c.fetchStudents(12), 'GET api ']]);

const alerts = { id: 4, notificationType: 'NO_ALERT', speedLimit: 120 } as AlertTemplate;

sends(AlertManagerService, [
  [(c) => c.fetchAll(9), 'GET api devices/9/alert'],
  [(c) => c.save(9, alerts), 'POST api devices/9/alert', alerts],
  [(c) => c.update(9, alerts), 'PUT api devices/9/alert/4', alerts],
  [(c) => c.fetchNotifications(anyPage), 'GET api alerts/notifications?p=0&ps=10&st='],
  [(c) => c.fetchNotificationsCount(), 'GET api alerts/notifications/count'],
]);

sends(DashboardManagerService, [
  [(c) => c.fetchLiveStatus(), 'GET api vehicles/status'],
  [(c) => c.fetchBillingSummary(), 'GET api billingsummary'],
]);

const contact = { contactId: 1, name: 'N', email: 'E', phoneNumber: '+1-5' };
const group = { contactGroupId: 2, contacts: [1], groupName: 'G', groupDescription: 'D' };

sends(PhonebookManagerService, [
  [(c) => c.fetchContactList(), 'GET api contacts'],
  [(c) => c.fetchOneContact(1), 'GET api contacts/1'],
  [(c) => c.addContact(contact), 'POST api contacts', contact],
  [
    (c) => c.updateContact(contact),
    'PUT api contacts/1',
    { phoneNumber: '+1-5', email: 'E', name: 'N' },
  ],
  [(c) => c.deleteContact(1), 'DELETE api contacts/1'],
  [(c) => c.fetchGroupList(), 'GET api contactgroups'],
  [(c) => c.fetchOneGroup(2), 'GET api contactgroups/2'],
  [(c) => c.addGroup(group), 'POST api contactgroups', group],
  [
    (c) => c.updateGroup(group),
    'PUT api contactgroups/2',
    { groupName: 'G', groupDescription: 'D', contacts: [1] },
  ],
  [(c) => c.deleteGroup(2), 'DELETE api contactgroups/2'],
]);

sends(SharingManagerService, [
  [(c) => c.shareDevice({ a: 1 }), 'POST api device/shareDetails', { a: 1 }],
]);

sends(ApplicationBackendService, [
  [(c) => c.fetchUserProfile(), 'GET api users/profile?preSignedUrl=false'],
  [(c) => c.fetchUserRoles(), 'GET iam group'],
  [(c) => c.logout(), 'GET iam session/logout'],
  [(c) => c.getActAsToken({ userId: 'u' }), 'POST iam session/actas', { userId: 'u' }],
  [(c) => c.authorizeMQTT({ Topic: 'a/9' }), 'POST api users/keys', { Topic: 'a/9' }],
]);
