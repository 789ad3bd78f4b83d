/*
 * Lists trips by vehicle or by driver, and the stops of a vehicle. Each report checks the window,
 * takes journeys or stops from the history and turns them into rows. Trips and stops pass their
 * places through shown, so that the end of a trip and the stop that follows have equal
 * coordinates.
 */
import type { StopReportRow, TripReportRow } from '../../src/app/entity';
import type { Service } from '../core/services';
import { drivers } from '../drivers';
import { carrierOf, devices, ownDevice, vehicles, vehiclesOf } from '../fleet';
import { journeysOf, stopsOf } from '../history';
import type { Journey, Point } from '../world';
import { report, round, timeBetween, windowOf } from './report';

export function tripReports(api: Service): void {
  report(api, 'dayreportroadapi', 'DAY_REPORT', (query) => {
    const { deviceId } = ownDevice(query.user, query.key['uniqueId']);
    return journeysOf(deviceId, ...windowOf(query)).map((journey) => tripRow(deviceId, journey));
  });

  report(api, 'driverdayreport', 'DRIVER_DAY_REPORT', (query) => {
    // Worked out once before the vehicles are gone through, so a bad range is refused even for a
    // user who has none.
    const window = windowOf(query);
    // A missing id becomes NaN, which equals no driver, and the report stays empty.
    const driverId = Number(query.key['driverId']);
    return vehiclesOf(query.user)
      .filter(({ deviceId }) => carrierOf(deviceId)?.driverId === driverId)
      .flatMap(({ deviceId }) =>
        journeysOf(deviceId, ...window).map((journey) => tripRow(deviceId!, journey)),
      );
  });

  report(api, 'stopsreport', 'STOPS_REPORT', (query) => {
    const { deviceId } = ownDevice(query.user, query.key['uniqueId']);
    const [from, to] = windowOf(query);
    // A stop belongs to the trip that it ends, as its row tells.
    return stopsOf(deviceId, from, to)
      .filter(({ start }) => start >= from)
      .map((stop): StopReportRow => {
        // The row tells where and when the trip ended, so its end time is the start of the stop.
        const { latitude, longitude } = shown(stop);
        return {
          endAddress: stop.place,
          trip_end_lat: latitude,
          trip_end_long: longitude,
          trip_end_time: stop.start,
          stop_duration: timeBetween(stop.start, stop.end),
        };
      });
  });
}

function tripRow(deviceId: number, journey: Journey): TripReportRow {
  const { start, end, startPoint, endPoint, idleMs } = journey;
  const [from, to] = [shown(startPoint), shown(endPoint)];
  // Rounded before the speed is worked out, so that the row agrees with itself: 12.5 km in 900,000
  // ms give 50 km/h. The summaries add up distances rounded in the same way.
  const km = round(journey.km);
  return {
    uniqueId: deviceId,
    equipmentType: devices.find(deviceId)?.equipmentType,
    vehicleName: vehicles.all().find((vehicle) => vehicle.deviceId === deviceId)
      ?.vehicleDisplayName,
    driverName: drivers.find(journey.driverId)?.name,
    startAddress: journey.from,
    endAddress: journey.to,
    tripStartLat: from.latitude,
    tripStartLong: from.longitude,
    tripEndLat: to.latitude,
    tripEndLong: to.longitude,
    tripStartTime: start,
    tripEndTime: end,
    formattedIdleTime: timeBetween(0, idleMs),
    formattedDuration: timeBetween(start, end),
    avgSpeed: end > start ? round((km / (end - start)) * 3_600_000) : 0,
    formattedDistance: km,
  };
}

/**
 * Six decimals are about a tenth of a metre.
 */
const shown = ({ latitude, longitude }: Point): Point => ({
  latitude: round(latitude, 6),
  longitude: round(longitude, 6),
});
