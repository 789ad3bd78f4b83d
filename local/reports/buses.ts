/*
 * Reports on school bus runs and on the students who swiped their cards in them. The two bus
 * reports take the runs of one day from `runsAsked` and add measured values from the driving data,
 * such as positions and odometer readings; the attendance report starts from swipes in a window of
 * time. A run may still be under way, so times are capped at now before anything is looked up or
 * measured.
 */
import type { AttendanceReportRow, BusReportRow, DailyBusReportRow } from '../../src/app/entity';
import { refuse } from '../core/answers';
import { clock, HOUR } from '../core/clock';
import { anyText, read, text } from '../core/fields';
import type { Service } from '../core/services';
import { page } from '../core/table';
import { at } from '../driving';
import { devices, vehicles, type VehicleRow } from '../fleet';
import { routes, routesOf, type RouteRow } from '../routes';
import { runsOf, shiftOf, timetableOf } from '../school/arrivals';
import { swipesBetween, type Swipe } from '../school/swipes';
import { familyOf, users } from '../users';
import { placeName, type BusRun } from '../world';
import { report, round, timeBetween, type Query, windowOf } from './report';

export function busReports(api: Service): void {
  // Path and row type are crossed: dailybusreport asks for BUS_REPORT and gives `BusReportRow`,
  // while busreport below has it the other way round.
  report(api, 'dailybusreport', 'BUS_REPORT', (query) =>
    runsAsked(query).map(({ route, run, vehicle }): BusReportRow => {
      const isMorning = run.shift === 'morning';
      const arrivals = run.arrivals.map(({ time }) => time ?? 0);
      // A run still under way is measured up to now, and its `tripEndTime` is given as 0.
      const end = Math.min(run.end, clock.now());
      // The speed below is an average over the run, stops included: 12 km in half an hour give 24
      // km/h.
      const km = distance(run.vehicleId, run.start, end);
      return {
        ...tripOf(vehicle, run.start, end),
        name: route.routeName,
        destinationAddress: timetableOf(route, shiftOf(run))[0]?.name,
        shift: shiftName(run),
        // In the afternoon the bus comes from there.
        companyArrivalTime: isMorning ? arrivals.at(-1)! : 0,
        firstStoppageStartTime: arrivals[0]!,
        tripStartTime: run.start,
        tripEndTime: run.end <= clock.now() ? run.end : 0,
        userCount: swipesBetween(route.routeId, run.start, run.start + 1).length,
        speed: round((km / (end - run.start)) * HOUR),
        distance: km,
        duration: timeBetween(run.start, end),
        from: run.start,
        to: end,
      };
    }),
  );

  report(api, 'busreport', 'DAILY_BUS_REPORT', (query) =>
    runsAsked(query).map(({ route, run, vehicle }): DailyBusReportRow => {
      // The timetable gives the stops in order, so its two ends are the stops compared with their
      // schedule below.
      const stops = timetableOf(route, shiftOf(run));
      // Works out the same three things for the first and the last stop. The time is the real
      // arrival if there is one, undefined while the run goes on, and 0 once it has ended without
      // an arrival.
      const [first, last] = [stops[0], stops.at(-1)].map((stop) => {
        const due = timeOn(run.start, stop?.stoppageTime);
        const arrival = run.arrivals.find(({ stopId }) => stopId === stop?.stoppageId);
        return {
          due,
          place: due > clock.now() ? 'Not due yet' : placeAt(run.vehicleId, due),
          // A stop that is still ahead is no deviation.
          time: arrival?.time ?? (run.end > clock.now() ? undefined : 0),
        };
      });
      // For the distance, a missing or zero arrival gives way to the start of the run, or to its
      // end but no later than now.
      return {
        ...tripOf(vehicle, first!.due, last!.due),
        busRoute: route.routeName,
        shift: shiftName(run),
        firstStoppageName: stops[0]?.name,
        scheduledStartTime: first!.due,
        locationAtStartTime: first!.place,
        actualStartTime: first!.time!,
        scheduledEndTime: last!.due,
        locationAtEndTime: last!.place,
        actualEndTime: last!.time!,
        userCount: swipesBetween(route.routeId, run.start, run.start + 1).length,
        // As the duration, which the screen takes from the two times.
        distance: distance(
          run.vehicleId,
          first!.time || run.start,
          last!.time || Math.min(run.end, clock.now()),
        ),
      };
    }),
  );

  /** This one asks in a way of its own. */
  api.post('reports/studentattendancereport', 'ATTENDANCE_REPORT', ({ user, body }) => {
    const query = read(body, SWIPES);
    const [from, to] = windowOf({ fromDate: query.dt_start, toDate: query.dt_end });
    const family = familyOf(user);
    // Swipes are asked for from two hours before the window, then cut back to it by their own
    // time, both ends included. Empty search fields let everything through, as every text includes
    // ''. The bus is compared last because its number is only known after `attendanceRow`.
    const rows = routesOf(user)
      .filter(({ routeName }) => !query.iroute_name || routeName === query.iroute_name)
      .flatMap(({ routeId }) => swipesBetween(routeId, from - 2 * HOUR, to))
      .filter(({ time }) => from <= time && time <= to)
      .filter(({ student }) => family.has(student.userId))
      .filter(({ student }) => student.hidCardId.includes(query.c_details.trim()))
      .sort((a, b) => a.time - b.time)
      .map(attendanceRow)
      .filter(({ vehicleNumber }) => !query.ibus_no || vehicleNumber === query.ibus_no);
    // Rows to skip before the page begins: "20" starts with the 21st row, and an empty or
    // unreadable value with the first.
    const start = Number(query.iDisplayStart) || 0;
    return page({ ps: query.iDisplayLength }, rows.slice(start));
  });
}

/**
 * Each entry reads one field and returns its value or throws, so `localTime` can stand beside the
 * imported readers.
 */
const SWIPES = {
  iDisplayStart: anyText,
  iDisplayLength: anyText,
  dt_start: localTime,
  dt_end: localTime,
  ibus_no: anyText,
  c_details: anyText,
  iroute_name: anyText,
};

/** Reads local times such as "2018-3-4 0:0:0". */
function localTime(value: unknown): number {
  const parts = /^(\d{4})-(\d{1,2})-(\d{1,2}) (\d{1,2}):(\d{1,2}):(\d{1,2})$/.exec(text(value));
  if (!parts) throw new Error('must be a time');
  const [year, month, day, hours, minutes, seconds] = parts.slice(1).map(Number);
  // Months count from 0 here, so 3 for March becomes 2. Days past the end of a month roll over:
  // 2018-2-30 becomes 2 March.
  return new Date(year!, month! - 1, day, hours, minutes, seconds).getTime();
}

/**
 * `vehicleNumber` and `routeName` come from the run that was ridden, `sharedVehicle` and
 * `sharedRoute` from the stop kept with the student, so the two pairs may differ. The Swedish
 * locale writes the date as 2018-03-04 07:30:00.
 */
function attendanceRow({ student, run, stop, time }: Swipe): AttendanceReportRow {
  const parent = users.find(student.userId);
  return {
    vehicleNumber: vehicles.find(run.vehicleId)?.vehicleNumber,
    routeName: routes.find(run.routeId)?.routeName,
    lat: stop.latitude.toFixed(6),
    lng: stop.longitude.toFixed(6),
    address: stop.address,
    date: new Date(time).toLocaleString('sv-SE'),
    rfid: student.hidCardId,
    studentName: student.studentName,
    admissionNumber: student.admissionNumber,
    studentClass: student.studentClass,
    parentContactNumber: parent?.mobile,
    sharedVehicle: vehicles.find(student.stop?.vehicleId)?.vehicleNumber,
    sharedRoute: routes.find(student.stop?.routeId)?.routeName,
  };
}

/** The runs of the day asked for, the earliest first. */
function runsAsked({
  user,
  fromDate,
}: Query): { route: RouteRow; run: BusRun; vehicle: VehicleRow }[] {
  const day = fromDate ?? refuse('Please choose a day');
  return routesOf(user)
    .flatMap((route) =>
      runsOf(route, day).flatMap((run) => {
        // A run whose vehicle is not found is dropped by the empty list, so the reports can rely
        // on `vehicle`.
        const vehicle = vehicles.find(run.vehicleId);
        return vehicle ? [{ route, run, vehicle }] : [];
      }),
    )
    .sort((a, b) => a.run.start - b.run.start);
}

/** What the trip map needs. */
function tripOf(vehicle: VehicleRow, start: number, end: number) {
  // A stop may be due later than now.
  const [from, to] = [start, end].map((time) => at(vehicle.vehicleId, Math.min(time, clock.now())));
  // Either fix may be missing; its coordinates are then undefined rather than 0, which would be a
  // real place.
  return {
    vehicleNumber: vehicle.vehicleNumber,
    vehicleName: vehicle.vehicleDisplayName,
    uniqueId: vehicle.deviceId ?? undefined,
    equipmentType: devices.find(vehicle.deviceId)?.equipmentType,
    tripStartLat: from?.latitude,
    tripStartLong: from?.longitude,
    tripEndLat: to?.latitude,
    tripEndLong: to?.longitude,
  };
}

const placeAt = (vehicleId: number, time: number) => {
  const fix = at(vehicleId, time);
  return fix ? placeName(fix.latitude, fix.longitude) : '';
};

/**
 * Puts a clock text on the local day of `day`: "7:05" gives five past seven. A missing text gives
 * 0, not midnight.
 */
function timeOn(day: number, clockText = ''): number {
  const [hours, minutes] = clockText.split(':').map(Number);
  return clockText ? new Date(day).setHours(hours!, minutes!, 0, 0) : 0;
}

const odometer = (vehicleId: number, time: number) => at(vehicleId, time)?.odometerKm ?? 0;
/**
 * The difference of two odometer readings, not a straight line: 1238.4 at the start and 1250.4 at
 * the end give 12 km.
 */
const distance = (vehicleId: number, from: number, to: number) =>
  round(odometer(vehicleId, to) - odometer(vehicleId, from));

/**
 * Whatever is not 'morning' is shown as Evening.
 */
const shiftName = (run: BusRun) => (run.shift === 'morning' ? 'Morning' : 'Evening');
