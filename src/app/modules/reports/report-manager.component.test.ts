/*
 * Drives the report manager through its rendered tabs and checks which tab a handed-over state
 * opens and which request follows. Each test starts with open(), which stores the state, creates
 * the component, looks at the tab strip without roles and only then grants them. The helpers it
 * returns read the active tab from the DOM and the requests from the HTTP testing controller.
 * Reading requests also removes them from the queue, so each call shows only what was sent since
 * the one before.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import type { RoleKey } from '../../entity';
import { answer, enter, press, provideRestTesting } from '../../../testing';
import { UserService } from '../../utils';
import { StateDataResolverService } from '../../utils/view-state';
import { ReportManagerComponent } from './report-manager.component';

/**
 * STOPS_REPORT is not among these, so the 'stop-report' case below expects no active tab and no
 * request.
 */
const ROLES: RoleKey[] = ['DAY_REPORT', 'VEHICLE_STATUS_REPORT', 'DEVICE_REPORT'];
const IMEI = '864502031900012';

async function open(handedOver: unknown) {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  // This has to come before createComponent, because the component reads the state once, while its
  // fields are initialised.
  TestBed.inject(StateDataResolverService).setCurrentStateData(handedOver);
  const fixture = TestBed.createComponent(ReportManagerComponent);
  await fixture.whenStable();
  expect(fixture.nativeElement.querySelector('li'), 'no roles, no tabs').toHaveProperty(
    'textContent',
    ' More.. ',
  );
  TestBed.inject(UserService).setUserRoles(ROLES);
  await fixture.whenStable();
  const requests = () =>
    TestBed.inject(HttpTestingController)
      .match(() => true)
      .map(({ request }) => [request.url.split('/').pop(), request.body]);
  const active = () => fixture.nativeElement.querySelector('.active')?.textContent.trim();
  return { fixture, requests, active };
}

// The same key can lead to a request or not: 'Never Data' is sent on as a status, while an IMEI
// handed to the vehicle status report is expected to send nothing.
it.each([
  { handedOver: null, tab: 'Day Report', asked: 'vehicles?p=0&ps=10000&st=' },
  { handedOver: { key: 'stop-report' }, tab: undefined, asked: undefined },
  { handedOver: { key: 'vehicle-status-report', data: IMEI }, tab: 'Vehicle Status Report' },
  {
    handedOver: { key: 'vehicle-status-report', data: 'Never Data' },
    tab: 'Vehicle Status Report',
    asked: 'vehiclestatusreport',
    body: { searchParameter: { status: 'Never Data' } },
  },
  {
    handedOver: { key: 'device-status-report', data: IMEI },
    tab: 'Device Report',
    asked: 'devicelog',
    body: { imei: IMEI },
  },
])('$handedOver opens "$tab" and asks for $asked', async ({ handedOver, tab, asked, body }) => {
  const { requests, active } = await open(handedOver);
  expect(active()).toBe(tab);
  // Kept in a variable because match() hands out each request once; a second call here would give
  // an empty list.
  const sent = requests();
  expect(sent.map(([name]) => name)).toEqual(asked ? [asked] : []);
  if (body) expect(sent[0][1]).toMatchObject(body);
});

it('leaves what was handed over to the tab that it was meant for', async () => {
  const { fixture, requests, active } = await open({ key: 'vehicle-status-report', data: 'Idle' });
  // Takes the first tab's request out of the queue, so that the empty list below speaks for the
  // second tab alone.
  expect(requests()).toHaveLength(1);
  await press(fixture, 'Device Report');
  expect([active(), requests()]).toEqual(['Device Report', []]);
});

it('another try asks for the IMEI that stands in the field by now', async () => {
  const { fixture, requests } = await open({ key: 'device-status-report', data: IMEI });
  const toast = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
  answer({ code: 500 }, 'devicelog');
  expect(toast).toHaveBeenCalled();
  // The spaces are expected to be gone from the request: ' 86 450203 190009 9' is sent as
  // '864502031900099'.
  await enter(fixture, 'IMEI Number', ' 86 450203 190009 9');
  await press(fixture, 'Try again');
  expect(requests()).toEqual([['devicelog', { imei: '864502031900099' }]]);
});
