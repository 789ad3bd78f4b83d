/*
 * Drives the vehicle list screen through its HTTP requests and its DOM: a test opens the screen,
 * answers or refuses what was requested, then checks rows, texts, switches and map markers.
 * Opening asks for the parking fences and the vehicles, and the list is complete once both have
 * ended, hence the usual sequence of open, fences and list. The clock stands still unless a test
 * moves it, so the age of a position is exact. Root services survive the destruction of a screen
 * within a test, which lets a second open find the last filter.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { answer, enter, press, provideRestTesting, refuse } from '../../../../testing';
import type { MapMarkerDTO, RoleKey, VehicleRecord } from '../../../entity';
import { ApplicationMapManagerService, UserService } from '../../../utils';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { VehicleListComponent } from './vehicle-list.component';

const MINUTE = 60_000;
const NOW = Date.UTC(2026, 11, 23, 10);

const vehicle = (name: string, more: Partial<VehicleRecord> = {}): VehicleRecord => ({
  vehicleId: name,
  vehicleDisplayName: name,
  vehicleNumber: 'N',
  deviceId: 7,
  ...more,
});
/**
 * A position of the given age: fix(3, 20) was sent three minutes before NOW at 20 km/h. The extra
 * fields come last, so they can replace the time or the coordinates.
 */
const fix = (ageMin: number, speedKPH: number, more = {}) => ({
  ll: { latitude: '28', longitude: '77', speedKPH, deviceTime: NOW - ageMin * MINUTE, ...more },
});

let screen: ComponentFixture<VehicleListComponent>;
/**
 * A copy of the markers the map was last told to show; each new emission replaces it.
 */
let markers: MapMarkerDTO[];

beforeEach(() => {
  // Just the date and the intervals are faked. Timeouts stay real, so that waiting for the screen
  // to become stable can still end.
  vi.useFakeTimers({ now: NOW, toFake: ['Date', 'setInterval', 'clearInterval'] });
  TestBed.configureTestingModule({ providers: [provideRestTesting(), provideRouter([])] });
  TestBed.inject(ApplicationMapManagerService)
    .getMapMarkers()
    .subscribe((shown) => (markers = [...shown]));
});
afterEach(() => vi.useRealTimers());

/**
 * The roles are set before the screen exists, and creating it already sends the first requests.
 */
function open(...roles: RoleKey[]) {
  TestBed.inject(UserService).setUserRoles(roles);
  screen = TestBed.createComponent(VehicleListComponent);
}
async function list(...records: VehicleRecord[]) {
  // The first wait lets a preceding click send its request, the second lets the answer reach the
  // DOM. The question mark in the address tells the list from a request for one vehicle, such as
  // vehicles/Van.
  await screen.whenStable();
  answer({ code: 200, data: { page: 0, totalRecords: records.length, records } }, 'vehicles?');
  await screen.whenStable();
}
const fences = (...records: object[]) => answer({ code: 200, data: { records } }, 'geofences?');
const text = () => screen.nativeElement.textContent.replace(/\s+/g, ' ');
const names = () =>
  [...screen.nativeElement.querySelectorAll('li strong')].map((name) => name.textContent);

it('shows each vehicle with its state, and those with a position on the map', async () => {
  open('EDIT_VEHICLE', 'MONITOR_LAST_LOCATION');
  fences();
  await list(
    vehicle('Driving', fix(3, 20)),
    vehicle('Waiting', fix(3, 0.5)),
    vehicle('Parked', fix(4, 20)),
    vehicle('Lost', fix(0, 900_001)),
    vehicle('Silent'),
    vehicle('Bare', { deviceId: null }),
    vehicle('Timeless', fix(0, 20, { deviceTime: 0 })),
  );
  const rows = [...screen.nativeElement.querySelectorAll('li')] as HTMLElement[];
  const states = ['moving', 'idle', 'stopped', 'no-data'];
  // Three minutes still count as recent, while four make a vehicle stopped even at 20 km/h. The
  // impossible speed of Lost is read as 0, hence idle. Without a position, a device or a time
  // there is no data.
  expect(rows.map(({ classList }) => states.find((state) => classList.contains(state)))).toEqual([
    'moving',
    'idle',
    'stopped',
    'idle',
    'no-data',
    'no-data',
    'no-data',
  ]);
  expect(rows.map((row) => row.querySelectorAll('button[title]').length)).toEqual([
    2, 2, 2, 2, 1, 1, 2,
  ]);
  expect(rows[4].textContent).toContain('Device is offline');
  expect(rows[5].textContent).toContain('There is no device attached to this vehicle');
  // Silent and Bare have no position and so no marker. Timeless has one, although its state is
  // unknown.
  expect(markers.map(({ label, speedKPH }) => [label, speedKPH])).toEqual([
    ['Driving (N)', 20],
    ['Waiting (N)', 0.5],
    ['Parked (N)', 20],
    ['Lost (N)', 0],
    ['Timeless (N)', 20],
  ]);
  expect(markers.at(-1)!.timestamp, 'none: 0 marks a followed vehicle').toBeUndefined();
});

it('filters, searches and refreshes by itself, always with the newest answer', async () => {
  open();
  fences();
  const fleet = [vehicle('Driving', fix(1, 20)), vehicle('Parked', fix(9, 0))];
  await list(...fleet);
  await press(screen, 'Stopped');
  // Meanwhile the vehicle that was edited last is stored.
  TestBed.inject(VehicleMessageBrokerService).reloadVehicleList();
  // The reload replaces the request that the filter had sent, so one answer for the vehicles is
  // enough, and it is still filtered.
  fences();
  await list(...fleet);
  expect(names()).toEqual(['Parked']);
  // The filter narrows the rows and leaves the map alone: both vehicles of the page keep their
  // markers.
  expect(markers).toHaveLength(2);

  // Back from editing one of them.
  screen.destroy();
  open();
  fences();
  await list(...fleet);
  expect(names()).toEqual(['Parked']);

  // Moves the clock to the automatic refresh. It asks for all states, so Driving is back once the
  // answer is in, and the old rows stay until then.
  vi.advanceTimersByTime(15 * MINUTE);
  await screen.whenStable();
  expect(names()).toEqual(['Parked']);
  await list(...fleet);
  expect(names()).toEqual(['Driving', 'Parked']);

  await enter(screen, 'Search', '  bus & co ');
  screen.nativeElement.querySelector('form').dispatchEvent(new Event('submit'));
  await screen.whenStable();
  const { urlWithParams } = answer({ code: 405 }, 'vehicles?');
  // The text was trimmed and encoded, and the search starts at page 0 again.
  expect(urlWithParams).toMatch(/\?p=0&ps=100&st=bus%20%26%20co$/);
  await screen.whenStable();
  expect(text()).toContain('No vehicle found');

  await enter(screen, 'Search', 'b');
  await press(screen, 'Search');
  refuse(500, 'Refused', 'vehicles?');
  // The refused search was for b, but the box says bus by now: trying again must search for bus.
  // It also reads the fences, which a plain search does not.
  await enter(screen, 'Search', 'bus');
  await press(screen, 'Try again');
  fences();
  expect(answer({ code: 405 }, 'vehicles?').urlWithParams).toMatch(/&st=bus$/);
});

it.each<{ role: RoleKey; prompt: string }>([
  { role: 'ADD_VEHICLE', prompt: "You don't have added any vehicles click here to add one" },
  { role: 'EDIT_VEHICLE', prompt: 'There are no vehicles yet.' },
])('says "$prompt" to who has $role', async ({ role, prompt }) => {
  open(role);
  fences();
  await list();
  expect(text()).toContain(prompt);
});

it('turns to the second page of more than a hundred vehicles', async () => {
  open();
  fences();
  // With 100 vehicles to a page, 101 make two pages. The button counts from 1 and the request from
  // 0, so Page 2 asks for p=1.
  const page = { page: 0, totalRecords: 101, records: [vehicle('First')] };
  answer({ code: 200, data: page }, 'vehicles?');
  await press(screen, 'Page 2');
  fences();
  const { urlWithParams } = answer({ code: 200, data: { ...page, page: 1 } }, 'vehicles?');
  expect(urlWithParams).toMatch(/\?p=1&ps=100&/);
});

it('lists and maps the others when a record is broken', async () => {
  open();
  fences();
  await list(
    vehicle('Sound', fix(1, 20)),
    vehicle('Without a day', fix(1, 20, { deviceTime: 'yesterday' })),
    vehicle('With a list', { metaData: ['url'] as never, ll: 'here' as never }),
    'a text' as never,
    vehicle('On the moon', fix(1, 20, { latitude: 384_400 })),
    vehicle('In a tunnel', fix(1, 20, { latitude: '0.0', longitude: '0.0' })),
    vehicle('Last', fix(1, 20)),
  );
  // Six of the seven remain: the bare text is no record and is dropped, while a record with a
  // broken part keeps its row.
  expect(names()).toEqual([
    'Sound',
    'Without a day',
    'With a list',
    'On the moon',
    'In a tunnel',
    'Last',
  ]);
  // An unreadable position and the coordinates 0/0 give no marker. A bad time or an outsized
  // latitude does not cost a vehicle its marker.
  expect(markers.map(({ id }) => id)).toEqual(['Sound', 'Without a day', 'On the moon', 'Last']);
});

it('keeps the list and its map when a refresh in the background fails', async () => {
  open();
  fences();
  await list(vehicle('Driving', fix(1, 20)));
  vi.advanceTimersByTime(15 * MINUTE);
  // The refresh by timer asks for the vehicles alone, so no fences are waiting here.
  refuse(502);
  await screen.whenStable();
  expect([names(), markers.length]).toEqual([['Driving'], 1]);
  expect(text()).toContain('The last refresh failed.');
  await press(screen, 'Try again');
  await list(vehicle('Parked', fix(9, 0)));
  expect(names()).toEqual(['Parked']);
  expect(text()).not.toContain('The last refresh failed.');
});

it('tells a failed list from an empty one', async () => {
  open('PARKING_GEOFENCE');
  // Failed fences end without a value and don't fail the list; that takes the refusal of the
  // vehicles below.
  refuse(500, 'Down', 'geofences?');
  await screen.whenStable();
  refuse(500, 'Down', 'vehicles?');
  await screen.whenStable();
  expect(text()).toContain('The vehicles could not be loaded.');
  expect(text()).not.toContain("You don't have added");
  expect(screen.nativeElement.querySelector('form')).toBeNull();
  expect(markers).toEqual([]);
});

it('puts a refused parking switch back, and sends quick flips one after the other', async () => {
  open('PARKING_GEOFENCE');
  const fence = { geofenceType: 'parking', deviceId: '8' };
  fences(fence, { ...fence, autoParking: true });
  await list(vehicle('Van', fix(1, 0)), vehicle('Auto', { deviceId: 8, ...fix(1, 0) }));
  const switches = screen.nativeElement.querySelectorAll(
    'li input',
  ) as NodeListOf<HTMLInputElement>;
  // Van has the one switch, since the fence of device 8 is set automatically. Its id is the text
  // '8' in the fence and a number in the vehicle.
  expect(switches).toHaveLength(1);
  const http = TestBed.inject(HttpTestingController);
  const sent = () => http.match(({ url }) => url.includes('geofences/parking'));
  // It has driven on since the list was read.
  const now = vehicle('Van', { vehicleDisplayName: 'Van 2' });
  const holds = () => answer({ code: 200, data: [now] }, 'vehicles/Van');

  // On and off again before any answer: the second flip has to wait until the first is through.
  switches[0].click();
  switches[0].click();
  holds();
  answer({ code: 200, data: { latitude: '28.5', longitude: '77' } }, 'location/getLast');
  // Matching takes the requests out of the controller, so the first is answered through this
  // handle further down.
  const [first, ...others] = sent();
  expect(first.request.url).toMatch(/parking$/);
  expect(first.request.body).toMatchObject({ latitude: '28.5', vehicleName: 'Van 2' });
  expect(others).toEqual([]);
  first.flush({ code: 200, data: null });
  await screen.whenStable();
  // The second flip is still unanswered, and what the user wants outranks what the server last
  // confirmed.
  expect(switches[0].checked).toBe(false);
  holds();
  answer({ code: 405 }, 'parking/disable');
  await screen.whenStable();
  // The server still has the fence that the first flip made.
  expect(switches[0].checked).toBe(true);

  // After a refusal the list is read anew: the vehicle has another device.
  switches[0].click();
  answer({ code: 200, data: [{ ...now, deviceId: 9 }] }, 'vehicles/Van');
  fences({ ...fence, deviceId: 9 });
});

it('shows parking switches only while the fences are known, also after a load that was cut short', async () => {
  open('PARKING_GEOFENCE');
  // The filter replaces the first request for vehicles before it is answered. The fences are read
  // on their own, so their request survives and the switches appear.
  await press(screen, 'Stopped');
  fences();
  const fleet = ['Van', 'Bus'].map((name) => vehicle(name, fix(9, 0)));
  await list(...fleet);
  const switches = () => screen.nativeElement.querySelectorAll('li input');
  expect(switches()).toHaveLength(2);
  await press(screen, 'Last seen near: Bus');
  answer({ code: 200, data: [{ '28_77': 'Bus depot' }] }, 'addressresolver');

  switches().forEach((control: HTMLElement) => control.click());
  await screen.whenStable();
  const readings = fleet.map((stored) => {
    answer({ code: 200, data: [stored] }, `vehicles/${stored.vehicleId}`);
    answer({ code: 200, data: stored.ll }, 'location/getLast');
    // After a lost connection nobody knows whether the fence was set, so the fences are read anew
    // instead of the switch being put back.
    refuse(502, 'Lost', 'geofences/parking');
    return TestBed.inject(HttpTestingController).match(({ url }) => url.includes('geofences?'));
  });
  expect(readings[0][0].cancelled, 'it is older than the second command').toBe(true);
  readings[1].forEach((reading) => reading.flush({ code: 200, data: { records: [] } }));
  // Clones are equal in content but are other objects: the address found for Bus must hold by its
  // position, not by identity.
  await list(...structuredClone(fleet));

  switches()[0].click();
  switches()[1].click();
  const ofBus = ({ url }: { url: string }) => url.endsWith('vehicles/Bus');
  // Flips queue up for each vehicle separately, so Bus is asked for while Van is still unanswered.
  expect(TestBed.inject(HttpTestingController).match(ofBus), 'waits for no other').toHaveLength(1);
  TestBed.inject(VehicleMessageBrokerService).reloadVehicleList();
  refuse(500, 'Down', 'geofences?');
  await list(...fleet);
  answer({ code: 200, data: [fleet[0]] }, 'vehicles/Van');
  answer({ code: 200, data: fleet[0].ll }, 'location/getLast');
  answer({ code: 200 }, 'geofences/parking');
  // Whatever came of a command, the vehicles are read anew.
  await list(...structuredClone(fleet));
  // Van's command succeeded, but the fences could not be read before it. One confirmed change
  // doesn't make the others known, so the switches stay away.
  expect(switches()).toHaveLength(0);
  expect(text(), 'it stands where it stood').toContain('Bus depot');
});
