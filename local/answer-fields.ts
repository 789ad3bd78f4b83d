/**
 * Holds, for each listed call, the names of the fields that may leave in its answer, as one text
 * with spaces between the names. The constants are building blocks that template strings join into
 * longer lists, so a name added to a block reaches all calls built on it. The lists are flat: the
 * names of a page, of its records and of records within those stand side by side. Some blocks
 * contain the page names already and others don't, which matters when a new entry is put together.
 */
const PAGE = 'page totalRecords records';
/**
 * Short enough to be the whole answer of POST vehicles/user. A name added here also reaches the
 * vehicle list and the single vehicle, through VEHICLE_DETAILS.
 */
const VEHICLE = 'vehicleId vehicleDisplayName vehicleNumber';
/**
 * Has no page names, because the single vehicle answers it as it stands and the list puts PAGE in
 * front.
 */
const VEHICLE_DETAILS = `${VEHICLE} vehicleDescription vehicleManfacturer vehicleModel vehicleType deviceId`;
/**
 * Shared by the vehicle list, the track and the last location. The time of the position isn't in
 * it, since the calls name it differently: deviceTime in the list, timestamp in getLast.
 */
const LAST_LOCATION = 'latitude longitude course speedKPH battery';
/**
 * Serves the device list and the single device. The unmapped devices name their own three fields,
 * so an addition here doesn't reach them.
 */
const DEVICE =
  'deviceId name imei equipmentType model vendorName simNumber mobileNumber installationDate description';
/**
 * The profile call has its own list and writes userid in small letters, so the two can't be
 * exchanged.
 */
const USER = 'userId mobile email companyId companyName tariff profile firstName';
/**
 * The fences of one device don't use this block and leave out the polygon, so a new field has to
 * be added there separately.
 */
const FENCE = 'geofenceid name description geofenceType polygon';
/**
 * For the students of a school or of a stoppage, which are answered without page names.
 */
const STUDENT = 'userId studentName studentClass admissionNumber';
/**
 * Unlike VEHICLE_DETAILS this brings the page names along, so the call for a single student lists
 * them too.
 */
const STUDENT_DETAILS = `${PAGE} ${STUDENT} studentId studentRollNumber studentAddress schoolId schoolName hidCardId enrollmentDate parentName parentContactNumber parentEmail`;
/**
 * The events behind the notifications also carry their whole vehicle row. It isn't named here and
 * so isn't part of the listed answer.
 */
const ALERT = 'alertType message startTime latitude longitude';
const CONTACT = 'contactId name phoneNumber email';
/**
 * An example of a flat list: contacts names the field of the group, and the names of CONTACT after
 * it belong to the records inside that field.
 */
const CONTACT_GROUP = `contactGroupId groupName groupDescription contacts ${CONTACT}`;
/**
 * One list for the good and the failed rows of an upload. The reason for a failure travels in
 * comment. The spelling addmissionNumber differs from the one in STUDENT, so neither block can
 * stand in for the other.
 */
const UPLOADED_USER =
  'userBean mobile userName email applicationData studentName studentClass addmissionNumber studentRollNumber hidCardId schoolCode comment';
/**
 * Without page names, because both TRIP and BUS_TRIP put PAGE before it.
 */
const TRIP_ENDS = 'equipmentType tripStartLat tripStartLong tripEndLat tripEndLong';
/**
 * Already complete for a paged report; the two day reports append just their names of driver or
 * vehicle.
 */
const TRIP = `${PAGE} ${TRIP_ENDS} startAddress endAddress tripStartTime tripEndTime formattedIdleTime formattedDuration avgSpeed formattedDistance`;
/**
 * Gives distance where TRIP gives formattedDistance. The start and end times are left to the
 * reports, which name them differently.
 */
const BUS_TRIP = `${PAGE} ${TRIP_ENDS} uniqueId vehicleNumber vehicleName shift userCount distance`;
/**
 * The daily report appends tripStartTime and uniqueId to tell its rows apart by day and vehicle.
 */
const SUMMARY = `${PAGE} name regNumber idletime stoptime totaltime avgSpeed distanceinkms`;

/** For records whose fields are not known beforehand. */
export const ANY = '*';

/**
 * The fields that each call answers, those of records within records too. Its operation may know
 * more of them: that stays here, so that no screen comes to rely on it.
 */
export const ANSWER_FIELDS: Readonly<Record<string, string>> = {
  'GET tenant/application/profile': 'tenant key name companyName footerCopyRight warning',
  'POST student/verify': 'mobile',
  'GET users/profile':
    'userid email mobile companyId companyName imageencoded profile parentProfile firstname parentMobileNumber',
  'GET users': USER,
  'GET users/:id': USER,
  'GET group': '',
  'GET tenant/application/policies': '',
  'GET company': 'companyId companyName',
  'GET group/sub': 'groupId groupName',

  'GET vehicles': `${PAGE} ${VEHICLE_DETAILS} status equipmentType metaData ll ${LAST_LOCATION} deviceTime serverTime altitude rpm voltage ignition protocol`,
  'GET vehicles/:id': VEHICLE_DETAILS,
  'POST vehicles': 'vehicelId',
  'POST vehicles/user': VEHICLE,
  'GET vehicles/:id/trackingstatus': 'isLiveTracking',
  'GET vehicles/status': 'start idle stop no_status never_data',
  'GET vehicles/track': LAST_LOCATION,
  'POST location/getLast': `${LAST_LOCATION} timestamp`,
  'POST users/keys': 'records accessKey secretKey sessionToken exp',

  'GET devices': `${PAGE} ${DEVICE}`,
  'GET devices/unmapped': `${PAGE} deviceId name imei`,
  'GET devices/:id': `${DEVICE} metaData immobilizer`,
  'GET devices/:id/alert':
    'records id notificationType notifyDeviceDisconnect notifyGeofence notifySos notifySpeed notifyIgnition notifyLocation notifyEta speedLimit locationUpdateLimit',
  'GET devices/:id/geofences': 'geofenceid name geofenceType autoParking',
  'GET devices/:id/trips/currenttrip': 'data speed',
  'POST devices/:id/trips/nearestdetails': 'data latitude longitude time dist speed',
  'GET devices/downloadtemplate': 'map url',
  'POST devices/addressresolver': ANY,
  'GET drivers': `${PAGE} driverId name mobile rfid`,
  'GET drivers/:id': 'driverId name mobile rfid',

  'GET geofences': `${PAGE} ${FENCE} deviceId autoParking`,
  'GET geofences/:id': FENCE,
  'GET route': `${PAGE} routeId routeName`,
  'GET route/all':
    'routeId routeName stoppageName priorityId stoppageTime from to metaData loadingReciept weight rate advanceGiven shift',
  'GET route/:id': 'routeName stoppagePoints name latitude longitude',
  'GET route/:id/geofence': 'description polygon',
  'GET route/:id/:stoppageId/users': STUDENT,
  'POST route/stoppage':
    'records routeId routeName stoppageTimeModelList address stoppageTime time',
  'GET vehicles/:id/route': 'routeId routeName stoppagePoints stoppageId name',
  'GET vehicles/:id/route/mapping': 'routeId routeName',

  'GET student': STUDENT_DETAILS,
  'GET student/:userId': STUDENT_DETAILS,
  'GET school/all': 'schoolId schoolName',
  'GET school/:id/users': STUDENT,

  'GET alerts/notifications': `${PAGE} ${ALERT}`,
  'GET alerts/notifications/count': 'totalRecords',
  'GET billingsummary':
    'expense totalactivedevice tariff totalbill totalRevenue profit earning client firstName totalDevice activeDevice bill',
  'GET contacts': CONTACT,
  'GET contacts/:id': CONTACT,
  'GET contactgroups': CONTACT_GROUP,
  'GET contactgroups/:id': CONTACT_GROUP,
  'GET users/uploadhistory': `${PAGE} fileName totalCount successCount failCount errorFilePath uploadDate`,
  'GET user/bulk':
    'bulkId fileName totalRecords totalSuccess totalFailed uploadStatus processStatus uploadDate',
  'GET user/bulk/:id/success': UPLOADED_USER,
  'GET user/bulk/:id/failed': UPLOADED_USER,

  'POST reports/dayreportroadapi': `${TRIP} driverName`,
  'POST reports/driverdayreport': `${TRIP} vehicleName uniqueId`,
  'POST reports/stopsreport': `${PAGE} endAddress trip_end_lat trip_end_long trip_end_time stop_duration`,
  'POST reports/alertsreport': `${PAGE} ${ALERT} location notificationType status`,
  'POST reports/sharetripreport': `${PAGE} vehicleDisplayName startDate endDate createdTime url status`,
  'POST reports/summaryreport': SUMMARY,
  'POST reports/dailysummaryreport': `${SUMMARY} tripStartTime uniqueId`,
  'POST reports/dailybusreport': `${BUS_TRIP} name destinationAddress companyArrivalTime firstStoppageStartTime tripStartTime tripEndTime speed duration from to`,
  'POST reports/busreport': `${BUS_TRIP} busRoute firstStoppageName scheduledStartTime locationAtStartTime actualStartTime scheduledEndTime locationAtEndTime actualEndTime`,
  'POST reports/studentattendancereport': `${PAGE} vehicleNumber routeName lat lng address date rfid studentName admissionNumber studentClass parentContactNumber sharedVehicle sharedRoute`,
  'POST reports/vehiclestatusreport': `${PAGE} vehicleName userName imei simNumber mobileNumber lastDate status`,
  'POST reports/devicelog':
    'record imei course dataActualTime dataReceivedTime ignition latitude longitude power satellite speed valid protocol receivedData',
  'POST reports/devicesummaryreport': `${PAGE} deviceName imei vehicleDisplayName userName installationDate simNumber lastDataRecived`,
  'POST reports/deviceallocationreport': `${PAGE} userName parentUserName deviceName deviceImeiNnumber dateAllocation`,
  'POST reports/billingreport': `${PAGE} invoiceNumber invoiceDate vehicleCount perDeviceRate totalAmount Url`,
};
