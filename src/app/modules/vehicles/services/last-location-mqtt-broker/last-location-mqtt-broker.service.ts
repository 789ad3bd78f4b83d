import {
  ErrorHandler,
  Injectable,
  type WritableSignal,
  computed,
  inject,
  signal,
} from '@angular/core';
import {
  EMPTY,
  type Observable,
  Subject,
  type Subscription,
  defer,
  filter,
  forkJoin,
  fromEvent,
  map,
  merge,
  retry,
  take,
  tap,
  throwIfEmpty,
  timer,
} from 'rxjs';

import { environment } from '../../../../../environments/environment';
import { brokerUrl } from '../../../../../platform/broker-url';
import type {
  BatteryLastData,
  Id,
  LastLocation,
  MqttCredential,
  PaginationRequest,
} from '../../../../entity';
import {
  SignedInSession,
  askServerTime,
  isCodeMissing,
  knowsServerTime,
  serverNow,
  startAnew,
} from '../../../../utils';
import { ApplicationBackendService, VehicleManagerService } from '../../../backend/services';
import { LOAD_MQTT, type MqttClient, RELOAD_PAGE } from './mqtt';

const LOCATION_TOPIC = 'topic/gps/lastLocation/';
const BATTERY_TOPIC = 'topic/battery/lastData/';

/** A connection that brings nothing for half as long again is lost. */
const KEEPALIVE_S = 10;
const FIRST_WAIT_MS = 1_000;
const LONGEST_WAIT_MS = 32_000;
/** Closes in a row after which a client is replaced, and replaced clients before a reload. */
const MOST_CLOSES = 6;
const MOST_CLIENTS = 25;
/** Closes in a row after which the broker doesn't just start anew. */
const REFUSED_CLOSES = 4;
/** After a refused request, twice as long after each further one. */
const FIRST_RETRY_MS = 5_000;
const LONGEST_RETRY_MS = 60_000;

/**
 * Brings positions and battery readings of the followed devices from the message broker: one
 * connection for the whole page, from the first device that is followed to the end of the session.
 */
@Injectable({ providedIn: 'root' })
export class LastLocationMqttBrokerService {
  private readonly backend = inject(ApplicationBackendService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly loadMqtt = inject(LOAD_MQTT);
  private readonly reloadPage = inject(RELOAD_PAGE);

  /** "reconnect" from a lost connection until the next one. */
  readonly status = signal<'' | 'reconnect'>('');
  /** No positions come, since the server refuses what they need. It is asked again and again. */
  readonly isRefused = computed(() => this.isKeyRefused() || this.isMonitorRefused());
  /** The machine's time, while the broker seems to refuse it and no server tells the right one. */
  readonly doubtfulTime = signal<Date | undefined>(undefined);
  private readonly isKeyRefused = signal(false);
  private readonly isMonitorRefused = signal(false);
  private readonly retries = new Subject<void>();
  /** The broker's library didn't come. */
  private lacksCode = false;

  private readonly CONNECTION_LIST = new Map<string, Subject<LastLocation>>();
  private readonly BATTERY_CONNECTION_LIST = new Map<string, Subject<BatteryLastData>>();

  private connect?: Awaited<ReturnType<typeof this.loadMqtt>>;
  private credential?: MqttCredential;
  private client?: MqttClient;
  /** What the present client listens to. */
  private topics = new Set<string>();
  /** The device followed last. */
  private deviceId = '';
  /** Closes since the last connection; clients that were given up. */
  private attempt = 0;
  private globalAttempt = 0;
  /** Credentials under way, or a reload that waits for the network. */
  private pending?: Subscription;
  /** Requests under way, by device. */
  private readonly monitoring = new Map<string, Subscription>();

  constructor() {
    inject(SignedInSession).ended.subscribe(() => this.forget());
    // The client itself notices a lost network late.
    fromEvent(window, 'offline').subscribe(() => {
      if (this.client) this.status.set('reconnect');
    });
    // Back on the network there is no need to wait for the next try. A try that hangs would later
    // take the connection from the new one: they need clients of their own.
    fromEvent(window, 'online').subscribe(() => {
      if (this.client && (this.status() || !this.client.connected)) this.replaceClient();
    });
  }

  /** Fetches the broker's library before the first device is followed. */
  fetchAhead(): void {
    // Whoever follows a device is told if that fails.
    this.loadMqtt().catch(() => undefined);
  }

  /** Asks at once for what was refused. */
  retry(): void {
    if (this.lacksCode) startAnew();
    else this.retries.next();
  }

  /** Follows a device. The stream replays nothing. */
  addDevice(deviceId: Id): Observable<LastLocation> {
    this.deviceId = String(deviceId);
    const stream = streamOf(this.CONNECTION_LIST, this.deviceId);
    this.requestCredentialsAndConnect(this.deviceId);
    return stream;
  }

  /** Readings of a device that `addDevice` follows. */
  addBattery(deviceId: Id): Observable<BatteryLastData> {
    this.deviceId = String(deviceId);
    return streamOf(this.BATTERY_CONNECTION_LIST, this.deviceId);
  }

  removeConnection(deviceId: Id): void {
    const id = String(deviceId);
    const topic = LOCATION_TOPIC + id;
    this.topics.delete(topic);
    if (this.client?.connected) this.client.unsubscribe(topic);
    this.CONNECTION_LIST.get(id)?.complete();
    this.CONNECTION_LIST.delete(id);
  }

  /** The connection itself stays for the next device. */
  removeAllConnections(): void {
    for (const id of [...this.CONNECTION_LIST.keys()]) this.removeConnection(id);
    this.attempt = 0;
    this.globalAttempt = 0;
  }

  private requestCredentialsAndConnect(deviceId: string): void {
    // Whoever follows another device, or this one again, learns anew whether positions come.
    this.isKeyRefused.set(false);
    this.isMonitorRefused.set(false);
    this.monitorLocation(deviceId);
    if (this.client) this.follow(deviceId);
    else if (!this.pending || this.pending.closed) this.requestCredentials();
    else this.retries.next();
  }

  /** Asks the server to publish the device's positions for a while. */
  private monitorLocation(deviceId: string): void {
    if (!deviceId) return;
    const request: PaginationRequest<{ uniqueId: Id }> = {
      page: 1,
      pageSize: 100,
      searchParameter: { uniqueId: deviceId },
      searchText: '',
      sort: {},
    };
    const granted = this.untilGranted(
      this.vehicles.monitorLastLocation(request),
      this.isMonitorRefused,
      () => deviceId === this.deviceId && this.isWatched(),
    );
    this.monitoring.get(deviceId)?.unsubscribe();
    this.monitoring.set(deviceId, granted.subscribe());
  }

  private requestCredentials(): void {
    const credentials = defer(() =>
      this.backend.authorizeMQTT({ Topic: LOCATION_TOPIC + this.deviceId }),
    ).pipe(
      // Nothing else reads the answer: without a record it is no answer.
      map((answer) => answer?.records?.[0]),
      filter((credential) => credential !== undefined),
      // It gave no reason that a toast could tell.
      throwIfEmpty(() => null),
    );
    const connect = defer(() => this.loadMqtt());
    this.pending = this.untilGranted(forkJoin([credentials, connect]), this.isKeyRefused, () =>
      this.isWatched(),
    ).subscribe(([credential, connect]) => {
      // One that has expired on arrival tells of this machine's clock, and nothing of its own end.
      const isClockAhead = timeOf(credential.exp) < serverNow();
      this.doubtfulTime.set(isClockAhead ? new Date() : undefined);
      this.credential = isClockAhead ? { ...credential, exp: NaN } : credential;
      this.connect = connect;
      this.addConnection();
    });
  }

  private isWatched(): boolean {
    return [...this.CONNECTION_LIST.values()].some(({ observed }) => observed);
  }

  /** Sends a request until it is granted or not needed any more. One toast is enough. */
  private untilGranted<T>(
    request: Observable<T>,
    isRefused: WritableSignal<boolean>,
    isNeeded: () => boolean,
  ): Observable<T> {
    return request.pipe(
      retry({
        delay: (error, count) => {
          this.lacksCode ||= isCodeMissing(error);
          if (count === 1 && !this.isRefused()) this.report(error);
          if (!isNeeded()) return EMPTY;
          isRefused.set(true);
          const waitMs = Math.min(FIRST_RETRY_MS * 2 ** (count - 1), LONGEST_RETRY_MS);
          return merge(timer(waitMs), this.retries, fromEvent(window, 'online')).pipe(take(1));
        },
      }),
      tap({ complete: () => isNeeded() && isRefused.set(false) }),
    );
  }

  /** Makes the client, which listens to the device that is followed by now. */
  private addConnection(): void {
    const { connect, credential } = this;
    if (!connect || !credential) return;
    const { protocol } = environment.broker;
    const client = connect({
      protocol,
      protocolVersion: 4,
      clientId: String(Date.now()),
      queueQoSZero: false,
      keepalive: KEEPALIVE_S,
      reconnectPeriod: FIRST_WAIT_MS,
      resubscribe: false,
      transformWsUrl: () => brokerUrl(environment.broker, credential, new Date(serverNow())),
    });
    this.client = client;
    this.topics = new Set();
    this.follow(this.deviceId);

    // A client that was given up may still have something to say.
    const whilePresent =
      <Args extends unknown[]>(act: (...args: Args) => void) =>
      (...args: Args) => {
        if (client === this.client) act(...args);
      };
    client.on(
      'connect',
      whilePresent(() => {
        client.options.reconnectPeriod = FIRST_WAIT_MS;
        this.status.set('');
        this.doubtfulTime.set(undefined);
        this.attempt = 0;
        client.subscribe([...this.topics], { qos: 0 });
      }),
    );
    client.on(
      'reconnect',
      whilePresent(() => {
        const waitMs = client.options.reconnectPeriod ?? FIRST_WAIT_MS;
        client.options.reconnectPeriod = Math.min(2 * waitMs, LONGEST_WAIT_MS);
        this.status.set('reconnect');
      }),
    );
    client.on(
      'close',
      whilePresent(() => this.countClose(credential)),
    );
    client.on(
      'message',
      whilePresent((topic, payload) => this.handOver(topic, String(payload))),
    );
    // Without a listener an error would be thrown. The client tries again by itself.
    client.on('error', () => undefined);
  }

  private follow(deviceId: string): void {
    const topics = [LOCATION_TOPIC + deviceId, BATTERY_TOPIC + deviceId];
    for (const topic of topics) this.topics.add(topic);
    // Otherwise they follow at the next connection.
    if (this.client?.connected) this.client.subscribe(topics, { qos: 0 });
  }

  private countClose({ exp }: MqttCredential): void {
    this.attempt++;
    // This machine's clock may have been set since the last answer.
    if (this.attempt > 1 && navigator.onLine) void askServerTime();
    const isRefused = this.attempt >= REFUSED_CLOSES && navigator.onLine;
    if (knowsServerTime()) this.doubtfulTime.set(undefined);
    else if (isRefused || this.doubtfulTime()) this.doubtfulTime.set(new Date());
    if (timeOf(exp) < serverNow() || this.globalAttempt >= MOST_CLIENTS) {
      this.globalAttempt = 0;
      this.reload();
    } else if (this.attempt > MOST_CLOSES) {
      this.globalAttempt++;
      this.attempt = 0;
      this.replaceClient();
    }
  }

  private replaceClient(): void {
    this.endClient();
    this.addConnection();
  }

  /** Starts the page afresh, with new credentials; without a network it would stay blank. */
  private reload(): void {
    this.endClient();
    this.status.set('reconnect');
    if (navigator.onLine) this.reloadPage();
    else this.pending = fromEvent(window, 'online').pipe(take(1)).subscribe(this.reloadPage);
  }

  private handOver(topic: string, payload: string): void {
    const id = topic.slice(topic.lastIndexOf('/') + 1);
    if (payload === 'expired') {
      // It says so again and again until the monitoring has begun.
      if (this.monitoring.get(id)?.closed !== false) this.monitorLocation(id);
      return;
    }
    const message = read(payload);
    if (!message) return;
    // Also without a network there may be a way to the broker.
    this.status.set('');
    if (topic.startsWith(LOCATION_TOPIC)) this.CONNECTION_LIST.get(id)?.next(message);
    else this.BATTERY_CONNECTION_LIST.get(id)?.next(message);
  }

  /** The next user of this window begins with nothing. */
  private forget(): void {
    this.removeAllConnections();
    this.BATTERY_CONNECTION_LIST.forEach((stream) => stream.complete());
    this.BATTERY_CONNECTION_LIST.clear();
    this.pending?.unsubscribe();
    this.monitoring.forEach((request) => request.unsubscribe());
    this.monitoring.clear();
    this.isKeyRefused.set(false);
    this.isMonitorRefused.set(false);
    this.doubtfulTime.set(undefined);
    this.endClient();
    this.credential = undefined;
    this.deviceId = '';
    this.status.set('');
  }

  private endClient(): void {
    const client = this.client;
    this.client = undefined;
    client?.end(true);
  }

  private readonly report = (error: unknown) => this.errorHandler.handleError(error);
}

function streamOf<Message>(list: Map<string, Subject<Message>>, id: string): Subject<Message> {
  const stream = list.get(id) ?? new Subject<Message>();
  list.set(id, stream);
  return stream;
}

/** The object in a message; none when it can't be read. */
function read(payload: string) {
  try {
    const message = JSON.parse(payload);
    return message && typeof message === 'object' ? message : null;
  } catch {
    return null;
  }
}

const timeOf = (exp: MqttCredential['exp']) => Number(exp) || Date.parse(String(exp));
