import type { VehicleStatusRow } from '../../src/app/entity';
import type { Service } from '../core/services';
import { devices, positionOf, vehiclesOf } from '../fleet';
import { holderOf } from '../users';
import { statusOf } from '../vehicle-status';
import { report } from './report';

export function deviceReports(api: Service): void {
  report(api, 'vehiclestatusreport', 'VEHICLE_STATUS_REPORT', ({ user, key, searchText }) =>
    vehiclesOf(user)
      .map((vehicle): VehicleStatusRow => {
        const device = devices.find(vehicle.deviceId);
        const last = positionOf(vehicle.deviceId);
        return {
          vehicleName: vehicle.vehicleDisplayName,
          userName: holderOf(vehicle.userIds, user).firstName,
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
}
