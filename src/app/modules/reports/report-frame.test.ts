/*
 * Tests what the reports have in common, by way of the stops report and the day report: submit,
 * answer, failure, another try and replacement. Each test opens a whole report with openReport,
 * fills in the form as a user would and answers its requests by hand. The order of answers and
 * presses is therefore part of what is tested.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ErrorHandler, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import type { ReportRequest, StopReportRow } from '../../entity';
import { answer, enter, press, provideRestTesting, refuse } from '../../../testing';
import { DayReportDashboardComponent } from './day-report';
import { StopsReportDashboardComponent } from './stops-report';

/**
 * Tell the requests of the reports apart from the one for the vehicles.
 */
const STOPS = 'stopsreport';
const TRIPS = 'dayreport';

/**
 * Returns once the vehicles are answered and the form is showing. Errors go to a spy, so that a
 * test can count them.
 */
async function openReport(report: Type<unknown> = StopsReportDashboardComponent) {
  const reported = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideRestTesting(),
      { provide: ErrorHandler, useValue: { handleError: reported } },
    ],
  });
  const fixture = TestBed.createComponent(report);
  const records = [
    { deviceId: 12, vehicleDisplayName: 'Bus', vehicleNumber: 'HR 1' },
    { deviceId: 13, vehicleDisplayName: 'Car', vehicleNumber: 'HR 2' },
  ];
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const text = () => page.innerText ?? page.textContent;
  const isFormHidden = () => page.querySelector('form')!.hidden;
  // Has to be checked before the answer below, which is what brings the form out.
  expect(isFormHidden(), 'nothing to fill in yet').toBe(true);
  answer({ code: 200, data: { records } }, 'vehicles');
  await fixture.whenStable();
  expect(isFormHidden()).toBe(false);
  return { fixture, reported, text };
}

it('asks once for each submit; only the last one counts', async () => {
  const { fixture, text } = await openReport();
  expect(text()).toContain('Please select a vehicle to view report');
  // No vehicle is chosen yet, so the form is invalid and no request may go out.
  await press(fixture, 'Submit');
  TestBed.inject(HttpTestingController).expectNone(() => true);

  await enter(fixture, 'Vehicle', '12');
  await press(fixture, 'Submit');
  // The request for vehicle 12 is still open here; the second submit replaces its list.
  await enter(fixture, 'Vehicle', '13');
  await press(fixture, 'Submit');
  const stop: Partial<StopReportRow> = { endAddress: '<b>Depot</b>', stop_duration: 7 };
  const sent = answer({ code: 200, data: { records: [stop, {}] } }, STOPS).body as ReportRequest;
  await fixture.whenStable();
  expect(sent).toMatchObject({ page: 0, pageSize: 10_000, searchParameter: { uniqueId: '13' } });
  // The window covers whole days in local time, from the first second to the last.
  const edges = [sent.fromDate!, sent.toDate!].map((time) => new Date(time).toTimeString());
  expect(edges.map((time) => time.slice(0, 8))).toEqual(['00:00:00', '23:59:59']);
  const cells = [...fixture.nativeElement.querySelectorAll('tbody td')];
  // Markup in an address has to come out as its literal characters, and a record without fields
  // still gets its numbered row.
  expect(cells.map(({ textContent }) => textContent.trim())).toEqual([
    ...['1', '<b>Depot</b>', '', '', '7'],
    ...['2', '----', '', '', ''],
  ]);
});

// An empty list gives the note that there is no data, but an answer whose records are null or
// absent gives a table with headers and no rows. A bare array in place of the page is a failure
// and reaches the error handler once.
it.each([
  { reply: { code: 200, data: { records: [] } }, shown: 'No Data available', toasts: 0 },
  { reply: { code: 405 }, shown: 'No Data available', toasts: 0 },
  { reply: { code: 200, data: null }, shown: 'No Data available', toasts: 0 },
  { reply: { code: 200, data: {} }, shown: 'S No.', toasts: 0 },
  { reply: { code: 200, data: { records: null } }, shown: 'S No.', toasts: 0 },
  { reply: { code: 200, data: [{ address: 'Depot' }] }, shown: 'could not be', toasts: 1 },
  { reply: 502, shown: 'could not be loaded', toasts: 1 },
])('shows "$shown" after $reply', async ({ reply, shown, toasts }) => {
  const { fixture, reported, text } = await openReport();
  await enter(fixture, 'Vehicle', '12');
  await press(fixture, 'Submit');
  // A number is the status of a refused request; anything else is the body of an answer.
  if (typeof reply === 'number') refuse(reply, 'Refused', STOPS);
  else answer(reply, STOPS);
  await fixture.whenStable();
  expect(text()).toContain(shown);
  expect(reported).toHaveBeenCalledTimes(toasts);
});

it('another try after a failure asks what the filter says by now', async () => {
  const { fixture, text } = await openReport();
  await enter(fixture, 'Vehicle', '12');
  await press(fixture, 'Submit');
  refuse(502, 'Refused', STOPS);
  await fixture.whenStable();
  await enter(fixture, 'Vehicle', '13');
  await press(fixture, 'Try again');
  // A code of 500 in the body is a failure as well: "Try again" is there to be pressed once more.
  const { body } = answer({ code: 500 }, STOPS);
  expect(body).toMatchObject({ searchParameter: { uniqueId: '13' } });
  await fixture.whenStable();
  // The other try is a submit of the form, so an emptied vehicle brings back the hint and no
  // request.
  await enter(fixture, 'Vehicle', '');
  await press(fixture, 'Try again');
  expect(text()).toContain('Please select a vehicle to view report');
});

it('a graph that comes late stays away from the next report', async () => {
  const { fixture } = await openReport(DayReportDashboardComponent);
  await enter(fixture, 'Vehicle', '12');
  await press(fixture, 'Submit');
  answer({ code: 200, data: { records: [{ tripStartTime: 1, tripEndTime: 2 }] } }, TRIPS);
  await press(fixture, 'Graph');
  // Left unanswered on purpose: the next submit destroys the list that asked, which has to cancel
  // it.
  const positions = TestBed.inject(HttpTestingController).expectOne(({ url }) =>
    url.includes('devices/12/trips'),
  );
  await enter(fixture, 'Vehicle', '13');
  await press(fixture, 'Submit');
  expect(positions.cancelled).toBe(true);
});
