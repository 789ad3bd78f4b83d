/*
 * Reports the alerts of one device and the links by which its trips were shared. Both reports
 * first pass the caller and the wanted id through `ownDevice` and go on with the device it
 * returns.
 */
import type { AlertReportRow, SharedTripRow } from '../../src/app/entity';
import { alertSettingsOf } from '../alert-settings';
import { alertsBetween } from '../alerts';
import type { Service } from '../core/services';
import { ownDevice, vehicles } from '../fleet';
import { linksOf } from '../sharing';
import { placeName } from '../world';
import { report, windowOf } from './report';

export function alertReports(api: Service): void {
  report(api, 'alertsreport', 'ALERTS_REPORT', (query) => {
    const { deviceId } = ownDevice(query.user, query.key['uniqueId']);
    const carriers = vehicles.all().filter((vehicle) => vehicle.deviceId === deviceId);
    // Read once, from the present settings, so all rows get the same status, even for alerts older
    // than the last change of settings.
    const { notificationType } = alertSettingsOf(deviceId);
    return alertsBetween(carriers, ...windowOf(query))
      .reverse()
      .map((alert): AlertReportRow => ({
        ...alert,
        location: placeName(alert.latitude, alert.longitude),
        notificationType,
        status: notificationType === 'NO_ALERT' ? 'Not sent' : 'Sent',
      }));
  });

  report(api, 'sharetripreport', 'SHARE_TRIP_REPORT', (query) => {
    const { deviceId } = ownDevice(query.user, query.key['uniqueId']);
    const vehicle = vehicles.all().find((candidate) => candidate.deviceId === deviceId);
    // Without a vehicle the name is empty, unless the link brings its own.
    return linksOf(deviceId, ...windowOf(query)).map((link): SharedTripRow => ({
      vehicleDisplayName: vehicle?.vehicleDisplayName ?? '',
      ...link,
    }));
  });
}
