/*
 * Builds the table columns that several trip reports share and the text that names a single trip.
 * The caller supplies what happens when a trip's map button is pressed, so nothing here depends on
 * how the map is opened. Times, places and missing values are written through shared helpers.
 */
import type { TripReportRow } from '../../entity';
import { type Column, emptyToDash } from '../ui-components';
import { TIME_AND_DAY, placeText, timeText } from './frame';

/** What the trips of a vehicle and those of a driver have in common. */
export function tripColumns(showOnMap: (trip: TripReportRow) => void): Column<TripReportRow>[] {
  return [
    {
      header: 'Start Point',
      // Address and coordinates are both handed over, and placeText decides what is shown.
      text: (trip) => placeText(trip.startAddress, trip.tripStartLat, trip.tripStartLong),
    },
    {
      header: 'End Point',
      text: (trip) => placeText(trip.endAddress, trip.tripEndLat, trip.tripEndLong),
    },
    {
      header: 'Start Time',
      width: 104,
      text: ({ tripStartTime }) => emptyToDash(timeText(tripStartTime, TIME_AND_DAY)),
    },
    {
      header: 'End Time',
      width: 104,
      text: ({ tripEndTime }) => emptyToDash(timeText(tripEndTime, TIME_AND_DAY)),
    },
    { header: 'Idle Time', text: ({ formattedIdleTime }) => emptyToDash(formattedIdleTime) },
    { header: 'Duration', text: ({ formattedDuration }) => emptyToDash(formattedDuration) },
    {
      header: 'Average Speed(km/h)',
      // A missing speed counts as 0, so the cell still shows a number. The digits allow up to two
      // decimals: 42.456 is shown as 42.46 and 40 as 40.
      number: ({ avgSpeed }) => avgSpeed || 0,
      digits: '1.0-2',
      unit: ' km/h',
    },
    {
      header: 'Distance',
      number: ({ formattedDistance }) => formattedDistance || 0,
      digits: '1.0-2',
    },
    { header: 'Preview on Map', icon: 'fa-map-marker', press: showOnMap, nameOf: startOf },
  ];
}

/** By which a trip is told from the others of its list. */
export function startOf({ tripStartTime }: TripReportRow): string {
  // Also names the map button of a row and the buttons on the trip cards, so a change of format
  // here reaches their labels.
  return timeText(tripStartTime, TIME_AND_DAY);
}
