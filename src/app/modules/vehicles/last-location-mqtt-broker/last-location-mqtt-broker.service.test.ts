/*
 * Drives the broker service through whole sessions with a played server and a played broker. The
 * HTTP answers come from the testing backend, and the loaded library is a function that records a
 * FakeClient for each connection. A test follows a device, grants or refuses the requests, emits
 * client events and then looks at topics, status and the number of clients. Time is faked, so
 * retries, expiry and the wait for monitoring run only when a test moves the clock.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { IClientOptions } from 'mqtt';

import { answer, provideRestTesting } from '../../../../testing';
import { SignedInSession } from '../../../utils';
import { LastLocationMqttBrokerService } from './last-location-mqtt-broker.service';
import { LOAD_MQTT } from './mqtt';

/** What the service uses of an MQTT client; the test plays the broker. */
class FakeClient {
  connected = false;
  ended = false;
  readonly topics = new Set<string>();
  private readonly listeners: Record<string, ((...args: unknown[]) => void)[]> = {};

  /**
   * The connection changes this same object, so tests can read the current reconnectPeriod from
   * it.
   */
  constructor(readonly options: IClientOptions) {}

  on(event: string, listener: (...args: unknown[]) => void) {
    (this.listeners[event] ??= []).push(listener);
  }
  /**
   * The flag changes before the listeners run, as the service may read connected while it handles
   * the event.
   */
  emit(event: string, ...args: unknown[]) {
    if (event === 'connect') this.connected = true;
    if (event === 'close') this.connected = false;
    this.listeners[event]?.forEach((listener) => listener(...args));
  }
  subscribe(topics: string[]) {
    topics.forEach((topic) => this.topics.add(topic));
  }
  unsubscribe(topic: string) {
    this.topics.delete(topic);
  }
  /**
   * Emits no close of its own; tests send a late one by hand to show that it is ignored.
   */
  end() {
    this.ended = true;
  }
}

let clients: FakeClient[];
let broker: LastLocationMqttBrokerService;
const last = () => clients.at(-1)!;

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  clients = [];
  const connect = (options: IClientOptions) => {
    clients.push(new FakeClient(options));
    return last();
  };
  TestBed.configureTestingModule({
    providers: [
      provideRestTesting(),
      { provide: LOAD_MQTT, useValue: () => Promise.resolve(connect) },
    ],
  });
  broker = TestBed.inject(LastLocationMqttBrokerService);
});
afterEach(() => {
  // Its connection would hear of the next test's network.
  TestBed.inject(SignedInSession).end();
  vi.useRealTimers();
});

/**
 * The default expiry lies 1,000 s after the faked start. Advancing by 0 ms lets the promise of the
 * library settle, since a client is made only when both it and the credentials are there.
 */
async function giveCredentials(exp: unknown = 2_000_000) {
  const record = { accessKey: 'A', secretKey: 'S', sessionToken: 'T', exp };
  answer({ code: 200, data: { records: [record] } }, 'users/keys');
  await vi.advanceTimersByTimeAsync(0);
}

/** The devices that the server was asked to monitor, which it now does. */
const monitored = () =>
  TestBed.inject(HttpTestingController)
    .match(({ url }) => url.endsWith('devices/location/monitor'))
    .map((asked) => {
      // Granting completes the request and starts the five seconds in which monitoring may begin.
      // Matched requests leave the queue, so a second call lists only newer ones.
      asked.flush({ code: 200 });
      return asked.request.body.searchParameter.uniqueId;
    });

it('serves every followed device over one connection', async () => {
  const seen: unknown[] = [];
  broker.addDevice(17).subscribe((position) => seen.push(position));
  broker.addDevice(18);
  expect(monitored()).toEqual(['17', '18']);
  await giveCredentials();
  expect(clients).toHaveLength(1);

  last().emit('connect');
  // A new client takes the topics of the device followed last; 17 joins once it is followed again.
  expect([...last().topics]).toEqual(['topic/gps/lastLocation/18', 'topic/battery/lastData/18']);
  broker.addDevice(17);
  expect(last().topics.size).toBe(4);

  last().emit('message', 'topic/gps/lastLocation/17', '{"latitude":"28.4"}');
  last().emit('message', 'topic/gps/lastLocation/18', '{"latitude":"1"}');
  last().emit('message', 'topic/gps/lastLocation/17', '{broken');
  monitored();
  // It takes a moment until it begins.
  last().emit('message', 'topic/gps/lastLocation/17', 'expired');
  // The second request for 17 has just been granted and its five seconds still run, so "expired"
  // is only noted.
  expect(monitored()).toEqual([]);
  // A battery reading doesn't clear the note; only a position does. So 17 is asked for again when
  // the wait ends.
  last().emit('message', 'topic/battery/lastData/17', '{}');
  await vi.advanceTimersByTimeAsync(5_000);
  expect(monitored(), 'the broker may say it only once').toEqual(['17']);
  last().emit('message', 'topic/gps/lastLocation/17', 'expired');
  last().emit('message', 'topic/gps/lastLocation/17', '{"latitude":"28.5"}');
  await vi.advanceTimersByTimeAsync(5_000);
  expect(monitored(), 'it has begun').toEqual([]);
  // No wait is running now, so the first "expired" asks at once, and the second finds that request
  // under way.
  last().emit('message', 'topic/gps/lastLocation/17', 'expired');
  last().emit('message', 'topic/gps/lastLocation/17', 'expired');
  expect(seen).toEqual([{ latitude: '28.4' }, { latitude: '28.5' }]);
  expect(monitored()).toEqual(['17']);
});

it('replaces a client after seven closes in a row, and its credentials after 25 clients', async () => {
  broker.addDevice(17).subscribe();
  // A date as text is no number and goes through Date.parse; it lies far enough ahead that only
  // the count of clients can end these credentials.
  await giveCredentials('2099-01-01T00:00:00Z');
  for (let replaced = 1; replaced <= 25; replaced++) {
    const given = last();
    for (let close = 0; close < 7; close++) {
      expect(clients).toHaveLength(replaced);
      given.emit('reconnect');
      given.emit('close');
    }
    expect(given.ended).toBe(true);
    // This client has been given up, so its close must not count against its successor.
    given.emit('close');
  }
  expect(broker.status()).toBe('reconnect');
  // 25 clients are used up and the 26th is present. Its first close ends the connection, and the
  // new credentials bring the 27th.
  last().emit('close');
  await giveCredentials();
  expect(clients).toHaveLength(27);
});

it('asks for new credentials once the old ones have expired and a device is followed', async () => {
  const following = broker.addDevice(17).subscribe();
  await giveCredentials();
  last().emit('connect');
  // One millisecond past the expiry, the next close ends the connection instead of leaving the
  // client to try again.
  vi.setSystemTime(2_000_001);
  last().emit('close');
  expect(broker.status()).toBe('reconnect');
  await giveCredentials(3_000_000);
  last().emit('connect');
  expect([broker.status(), ...last().topics]).toEqual([
    '',
    'topic/gps/lastLocation/17',
    'topic/battery/lastData/17',
  ]);

  // Without a subscriber nobody is watching, so the expiry closes the connection quietly and the
  // status is cleared. Following 18 then opens the third client.
  following.unsubscribe();
  vi.setSystemTime(3_000_001);
  last().emit('close');
  TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith('users/keys'));
  expect(broker.status()).toBe('');
  broker.addDevice(18);
  await giveCredentials(4_000_000);
  expect(clients).toHaveLength(3);
});

it('credentials that have expired on arrival tell of a wrong clock and are not replaced', async () => {
  broker.addDevice(17);
  await giveCredentials(999_999);
  // The expiry was replaced by NaN on arrival, which is never less than the present time, so this
  // close doesn't end the connection.
  last().emit('close');
  expect(broker.doubtfulTime()).toEqual(new Date());
  last().emit('connect');
  expect(broker.doubtfulTime()).toBeUndefined();
});

it('waits longer after each failed try, but not when the network is back', async () => {
  broker.addDevice(17);
  await giveCredentials();
  // The period doubles from 1 s to 2, 4, 8, 16 and 32 s; the sixth try stays at the limit.
  for (let tries = 0; tries < 6; tries++) last().emit('reconnect');
  expect(last().options.reconnectPeriod).toBe(32_000);

  const waiting = last();
  window.dispatchEvent(new Event('online'));
  expect([waiting.ended, clients.length]).toEqual([true, 2]);
  // In the same millisecond: the broker would take it for the old one.
  expect(last().options.clientId).not.toBe(waiting.options.clientId);
  last().emit('connect');
  // Connected and with an empty status, the client is kept.
  window.dispatchEvent(new Event('online'));
  expect(clients).toHaveLength(2);

  // It notices only later that its connection is lost.
  const lost = last();
  window.dispatchEvent(new Event('offline'));
  expect(broker.status()).toBe('reconnect');
  window.dispatchEvent(new Event('online'));
  expect(lost.ended).toBe(true);
});

it.each([
  { name: 'refused credentials', address: 'users/keys', reply: { code: 500 } },
  { name: 'empty credentials', address: 'users/keys', reply: { code: 200, data: { records: [] } } },
  { name: 'no credentials', address: 'users/keys', reply: { code: 405 } },
  { name: 'refused monitoring', address: 'location/monitor', reply: { code: 500 } },
])('tells of $name and asks again, by itself and on demand', async ({ address, reply }) => {
  // The subscription matters: a refused request is sent again only while somebody watches.
  broker.addDevice(17).subscribe();
  if (address !== 'users/keys') await giveCredentials();
  answer(reply, address);
  expect(broker.isRefused()).toBe(true);
  await vi.advanceTimersByTimeAsync(5_000);
  answer(reply, address);
  // The second refusal would wait 10 s; asking on demand cuts that short.
  broker.retry();
  if (address === 'users/keys') await giveCredentials();
  else answer({ code: 200 }, address);
  expect([broker.isRefused(), clients.length]).toEqual([false, 1]);
});

it('a refusal for one device says nothing about the one that is followed next', async () => {
  const first = broker.addDevice(17).subscribe();
  await giveCredentials();
  answer({ code: 500 }, 'location/monitor');
  expect(broker.isRefused()).toBe(true);

  first.unsubscribe();
  broker.addDevice(18).subscribe();
  expect([broker.isRefused(), monitored()]).toEqual([false, ['18']]);
  // The retry for 17 was already scheduled and still goes out. Its refusal finds the device no
  // longer followed, so it ends there and marks nothing as refused.
  await vi.advanceTimersByTimeAsync(5_000);
  answer({ code: 500 }, 'location/monitor');
  await vi.advanceTimersByTimeAsync(60_000);
  last().emit('message', 'topic/battery/lastData/17', 'expired');
  expect([broker.isRefused(), monitored()]).toEqual([false, []]);
});

it('leaves nothing to the next user of the window', async () => {
  const ended = vi.fn();
  broker.addDevice(17).subscribe({ complete: ended });
  await giveCredentials();
  TestBed.inject(SignedInSession).end();
  expect(ended).toHaveBeenCalled();
  expect(last().ended).toBe(true);
  // The closed connection has let go of this client, so the event has no effect on the next
  // session.
  last().emit('close');
  broker.addDevice(99);
  await giveCredentials();
  last().emit('connect');
  expect([...last().topics]).toEqual(['topic/gps/lastLocation/99', 'topic/battery/lastData/99']);
});
