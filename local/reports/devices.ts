/*
 * Registers four device reports with the API. Three go through report, which reads the query and
 * pages the rows that a callback joins from vehicles, devices, users and positions. The device log
 * registers its own service, as it answers one record instead of a page.
 */
import type {
  DeviceAllocationRow,
  DeviceLogRecord,
  DeviceSummaryRow,
  VehicleStatusRow,
} from '../../src/app/entity';
import { nothing } from '../core/answers';
import { read, text } from '../core/fields';
import type { Service } from '../core/services';
import { devices, devicesOf, positionOf, vehicles, vehiclesOf } from '../fleet';
import { users } from '../users';
import { statusOf } from '../vehicle-status';
import { report, windowOf } from './report';

/**
 * In days, 365 + 366, so that two years with a leap day in them fit.
 */
const TWO_YEARS = 731;

export function deviceReports(api: Service): void {
  // Status and IMEI are filtered once the rows exist, as both are worked out there. A vehicle
  // without a device counts as having an empty IMEI and stays only while the search is blank.
  report(api, 'vehiclestatusreport', 'VEHICLE_STATUS_REPORT', ({ user, key, searchText }) =>
    vehiclesOf(user)
      .map((vehicle): VehicleStatusRow => {
        const device = devices.find(vehicle.deviceId);
        const last = positionOf(vehicle.deviceId);
        return {
          vehicleName: vehicle.vehicleDisplayName,
          userName: users.find(vehicle.ownership.ownerId)?.firstName,
          imei: device?.imei,
          simNumber: device?.simNumber,
          mobileNumber: device?.mobileNumber,
          lastDate: last?.deviceTime,
          status: statusOf(last),
        };
      })
      .filter(({ status }) => key['status'] === 'All' || key['status'] === status)
      .filter(({ imei = '' }) => imei.includes(searchText.trim())),
  );

  /** Devices that were in service at some time of the window. */
  report(api, 'devicesummaryreport', 'DEVICE_SUMMARY_REPORT', (query) => {
    const [from, to] = windowOf(query, TWO_YEARS);
    // If two vehicles had the same device id, the later one would win here.
    const carriers = new Map(vehicles.all().map((vehicle) => [vehicle.deviceId, vehicle]));
    // The filter at the end asks whether the time from installation to last data overlaps the
    // window. A device that has sent nothing counts as seen at its installation alone: installed
    // on day 10, it is listed for days 5 to 20, but not for days 12 to 20.
    return devicesOf(query.user)
      .map((device): DeviceSummaryRow & { installationDate: number } => {
        const vehicle = carriers.get(device.deviceId);
        return {
          deviceName: device.name,
          imei: device.imei,
          vehicleDisplayName: vehicle?.vehicleDisplayName,
          userName: users.find(vehicle?.ownership.ownerId ?? device.ownerId)?.firstName,
          installationDate: device.installationDate,
          simNumber: device.simNumber,
          lastDataRecived: positionOf(device.deviceId)?.deviceTime,
        };
      })
      .filter(
        ({ installationDate, lastDataRecived = installationDate }) =>
          installationDate <= to && lastDataRecived >= from,
      );
  });

  report(api, 'deviceallocationreport', 'DEVICE_ALLOCATION_REPORT', (query) => {
    const [from, to] = windowOf(query);
    // The filter hands sort a new array, so the list from vehiclesOf keeps its order. A vehicle
    // whose device or owner isn't found gives no row.
    return vehiclesOf(query.user)
      .filter(({ ownership: { allottedAt } }) => from <= allottedAt && allottedAt <= to)
      .sort((a, b) => a.ownership.allottedAt - b.ownership.allottedAt)
      .flatMap(({ deviceId, ownership }): DeviceAllocationRow[] => {
        const device = devices.find(deviceId);
        const owner = users.find(ownership.ownerId);
        return device && owner
          ? [
              {
                userName: owner.firstName,
                parentUserName: users.find(owner.parentId)?.firstName,
                deviceName: device.name,
                deviceImeiNnumber: device.imei,
                dateAllocation: ownership.allottedAt,
              },
            ]
          : [];
      });
  });

  api.post('reports/devicelog', 'DEVICE_REPORT', ({ user, body }): { record: DeviceLogRecord } => {
    const { imei } = read(body, { imei: text });
    const device = devicesOf(user).find((candidate) => candidate.imei === imei.trim());
    const last = positionOf(device?.deviceId) ?? nothing();
    // The order of these fields is the order of the values in receivedData. The satellite count is
    // worked out from the id and lies between 7 and 12: id 10 gives 7 + 4 = 11.
    const record = {
      imei: device!.imei,
      course: last.course,
      dataActualTime: last.deviceTime,
      dataReceivedTime: last.serverTime,
      ignition: last.ignition,
      latitude: last.latitude,
      longitude: last.longitude,
      power: last.voltage,
      satellite: 7 + (device!.deviceId % 6),
      speed: last.speedKPH,
      valid: 'true',
      protocol: last.protocol,
    };
    return { record: { ...record, receivedData: Object.values(record).join(',') } };
  });
}
