import { environment } from '../../../environments/environment';
import type { GeoMap } from '../../../platform/maps';
import type { TripRow } from '../../entity';
import { knotsToKmh } from '../../utils';
import { emptyToDash } from '../ui-components/pipes/empty-to-dash.pipe';
import { timeText } from '../ui-components/pipes/time-text';
import { TripEndTooltip, TripTooltip } from './overlays/trip-tooltip';
import { getLatLng } from './places';

/** The picture at the start of a trip. */
export const TRIP_START = environment.maps.startMarker ?? 'assets/images/icons/green-dot.png';

/** Marks where the trips among these rows start and end. */
export function markTripEnds(rows: readonly TripRow[], map: GeoMap): TripTooltip[] {
  return rows.flatMap((row) => {
    const [latitude, longitude, , , , , , status] = row;
    if (status !== 'start' && status !== 'stop') return [];
    const position = getLatLng({ latitude, longitude });
    const mark =
      status === 'start'
        ? new TripTooltip(position, label('Trip Started', row))
        : new TripEndTooltip(position, label('Trip Ended', row));
    mark.setMap(map);
    return [mark];
  });
}

/** Markup. What comes from the row is a number and a date by then. */
function label(title: string, [, , time, knots]: TripRow): string {
  const speedKmh = (knotsToKmh(knots) || 0).toFixed(2);
  return `${title}<hr /><table>
    <tr><th>Speed</th><td>${speedKmh} Km/h</td></tr>
    <tr><th>Time</th><td>${emptyToDash(timeText(time, 'hh:mm a MMM, dd yyyy'))}</td></tr>
  </table>`;
}
