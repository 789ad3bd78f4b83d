/*
 * Runs an MQTT broker over WebSockets inside the server and publishes what devices report. A
 * client first asks for a credential, signs its address with it and connects; admit then remembers
 * the user for the request, and mayFollow checks each subscription against that user's devices.
 * Positions flow only after a call to the monitor operation, which sets a deadline per device. A
 * timer goes through the followed topics and sends what is new since its last round.
 */
import { Aedes, type Client } from 'aedes';
import { randomBytes } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import { createWebSocketStream, WebSocketServer } from 'ws';
import type { MqttCredentials } from '../src/app/entity';
import { signerOf, type Credential } from './broker-address';
import { refuse } from './core/answers';
import { clock, HOUR, MINUTE } from './core/clock';
import { number, read, record, text } from './core/fields';
import { KeptMap } from './core/kept-map';
import type { Domain } from './core/services';
import { batteryOf, devicesOf, ownDevice, positionOf } from './fleet';
import { users } from './users';

const TICK = 1_000;
const REPORTS_EVERY = 3_000;
const MONITORED_FOR = 10 * MINUTE;

/** What devices send, by the topic on which it is published. */
const MESSAGES: Record<string, (deviceId: string) => object | undefined> = {
  'topic/gps/lastLocation': (deviceId) => positionOf(deviceId, REPORTS_EVERY),
  'topic/battery/lastData': batteryOf,
};
/**
 * For topic/gps/lastLocation/12 the groups are the topic without its number, and 12. Wildcards
 * such as + don't match, so nobody can subscribe to all devices at once.
 */
const TOPIC = new RegExp(`^(${Object.keys(MESSAGES).join('|')})/(\\d+)$`);

const credentials = new KeptMap<Credential & { userId: number }>('credentials');
/**
 * Carries the user from admit to mayFollow. Being weak, it lets an entry go together with its
 * request.
 */
const signers = new WeakMap<IncomingMessage, number>();
/** Until when the positions of a device are published. */
const monitored = new Map<number, number>();

let server: WebSocketServer | undefined;
let credentialLifeMs = HOUR;
/**
 * Turns new connections away; those already open last until drop ends them.
 */
let down = false;

/** What tests do to the broker. */
export const brokerControl = {
  reset(): void {
    credentials.clear();
    monitored.clear();
    credentialLifeMs = HOUR;
    down = false;
    this.drop();
  },
  drop: () => server?.clients.forEach((socket) => socket.terminate()),
  setDown: (isDown: boolean) => {
    down = isDown;
  },
  setCredentialLife: (ms: number) => {
    credentialLifeMs = ms;
  },
  endMonitoring: () => monitored.clear(),
};

export const brokerOperations: Domain = async ({ api, app }) => {
  api.post('users/keys', 'anybody', ({ user, body }): MqttCredentials => {
    const [, , deviceId] = TOPIC.exec(read(body, { Topic: text }).Topic) ?? refuse('No such topic');
    // Checked before a credential is made, so a user gets none by naming a device of others.
    ownDevice(user, deviceId);
    const credential = {
      accessKey: randomBytes(10).toString('hex').toUpperCase(),
      secretKey: randomBytes(30).toString('base64'),
      sessionToken: randomBytes(90).toString('base64'),
      exp: clock.now() + credentialLifeMs,
    };
    // The user is kept beside the credential but isn't part of the answer.
    credentials.set(credential.accessKey, { ...credential, userId: user.userId });
    return { records: [credential] };
  });

  api.post('devices/location/monitor', 'anybody', ({ user, body }) => {
    const { searchParameter } = read(body, { searchParameter: record });
    const { deviceId } = ownDevice(user, read(searchParameter, { uniqueId: number }).uniqueId);
    // Asking again starts the ten minutes afresh.
    monitored.set(deviceId, clock.now() + MONITORED_FOR);
  });

  const broker = await Aedes.createBroker();
  const followed = followTopics(broker);
  // Concerns clients; what the timer publishes through the broker itself doesn't pass here.
  broker.authorizePublish = (_client, _packet, done) => done(new Error('Only for listening'));
  broker.authorizeSubscribe = (client, subscription, done) =>
    done(null, mayFollow(client, subscription.topic) ? subscription : null);

  server = new WebSocketServer({
    server: app.server,
    path: '/mqtt',
    handleProtocols: (protocols) => (protocols.has('mqtt') ? 'mqtt' : false),
    verifyClient: ({ req }, done) => done(admit(req), 403),
  });
  server.on('connection', (socket, request) => {
    const stream = createWebSocketStream(socket);
    // The broker reads once and counts on all that came. Node.js 26 would give it the first piece.
    const read = stream.read.bind(stream);
    stream.read = (size) => read(size ?? stream.readableLength);
    // The request becomes client.req, under which mayFollow finds the user. Without it each
    // subscription would be refused.
    broker.handle(stream, request);
  });

  let lastTick = clock.now();
  const timer = setInterval(() => {
    // The previous round is the lower bound, so a report goes out once. One from second 10.4 is
    // sent in the round at 11, and is too old for the round at 12.
    const since = lastTick;
    lastTick = clock.now();
    for (const topic of followed()) {
      const payload = payloadOf(topic, since);
      if (payload) {
        broker.publish(
          { cmd: 'publish', topic, payload, qos: 0, retain: false, dup: false },
          () => undefined,
        );
      }
    }
  }, TICK);

  // Open sockets would hold up the closing of the server, so they are ended before it. The timer
  // stops first, lest it publish to a closing broker.
  app.addHook('preClose', async () => {
    clearInterval(timer);
    brokerControl.drop();
    await new Promise<void>((resolve) => broker.close(resolve));
  });
};

function admit(request: IncomingMessage): boolean {
  const { headers, url = '' } = request;
  const signer = signerOf(headers.host ?? '', url, (key) => credentials.get(key), clock.now());
  if (!signer || down) {
    return false;
  }
  signers.set(request, signer.userId);
  return true;
}

function mayFollow(client: Client, topic: string): boolean {
  const user = client.req && users.find(signers.get(client.req));
  // A topic of another form gives NaN, which equals no device's number.
  const deviceId = Number(TOPIC.exec(topic)?.[2]);
  return !!user && devicesOf(user).some((device) => device.deviceId === deviceId);
}

/** Nobody listens, nothing is published. */
function followTopics(broker: Aedes): () => Set<string> {
  const topics = new Map<Client, Set<string>>();
  broker.on('subscribe', (subscriptions, client) => {
    const followed = topics.get(client) ?? new Set();
    subscriptions.forEach(({ topic }) => followed.add(topic));
    topics.set(client, followed);
  });
  broker.on('unsubscribe', (left, client) =>
    left.forEach((topic) => topics.get(client)?.delete(topic)),
  );
  broker.on('clientDisconnect', (client) => topics.delete(client));
  // Two clients with the same topic count once, so each message is published once and the broker
  // spreads it.
  return () => new Set([...topics.values()].flatMap((followed) => [...followed]));
}

/** Until the device reports again there is nothing to publish. */
function payloadOf(topic: string, since: number): string | undefined {
  const [, kind = '', id = ''] = TOPIC.exec(topic) ?? [];
  // A device that was never monitored counts as expired too. The word is sent again in each round
  // while somebody follows the topic.
  if ((monitored.get(Number(id)) ?? 0) <= clock.now()) {
    return 'expired';
  }
  const { deviceTime = 0 } = positionOf(id, REPORTS_EVERY) ?? {};
  // Battery messages also go by the time of the position, so both topics keep the same rhythm.
  // Without data JSON.stringify returns undefined and nothing is sent.
  return deviceTime > since ? JSON.stringify(MESSAGES[kind]?.(id)) : undefined;
}
