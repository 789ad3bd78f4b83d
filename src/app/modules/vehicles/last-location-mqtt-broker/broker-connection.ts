import { Injectable, signal } from '@angular/core';
import { Subject, fromEvent } from 'rxjs';

import { environment } from '../../../../environments/environment';
import { brokerUrl } from '../../../../platform/broker-url';
import type { MqttCredential } from '../../../entity';
import { askServerTime, knowsServerTime, serverNow } from '../../../utils';
import type { Connect, MqttClient } from './mqtt';

/** A connection that brings nothing for half as long again is lost. */
const KEEPALIVE_S = 10;
const FIRST_WAIT_MS = 1_000;
const LONGEST_WAIT_MS = 32_000;
/** Closes in a row after which a client is replaced, and replaced clients before credentials are. */
const MOST_CLOSES = 6;
const MOST_CLIENTS = 25;
/** Closes in a row after which the broker doesn't just start anew. */
const REFUSED_CLOSES = 4;

/**
 * The page's connection to the message broker. Its client tries again by itself; when that leads
 * nowhere another client takes over, and in the end one with new credentials.
 */
@Injectable({ providedIn: 'root' })
export class BrokerConnection {
  /** "reconnect" while a lost connection is being tried again. */
  readonly status = signal<'' | 'reconnect'>('');
  /** The machine's time, while the broker seems to refuse it and no server tells the right one. */
  readonly doubtfulTime = signal<Date | undefined>(undefined);
  readonly messages = new Subject<{ topic: string; payload: string }>();
  /** It has ended: its credentials have expired, or lead nowhere. */
  readonly ended = new Subject<void>();

  private connect?: Connect;
  private credential?: MqttCredential;
  private client?: MqttClient;
  /** What the present client listens to. */
  private topics = new Set<string>();
  /** What the next client listens to. */
  private lastTopics: readonly string[] = [];
  /** Closes since the last connection; clients that were given up. */
  private attempt = 0;
  private globalAttempt = 0;

  constructor() {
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

  /** Also while it is lost. */
  get isOpen(): boolean {
    return !!this.client;
  }

  open(connect: Connect, credential: MqttCredential): void {
    // One that has expired on arrival tells of this machine's clock, and nothing of its own end.
    const isClockAhead = timeOf(credential.exp) < serverNow();
    this.doubtfulTime.set(isClockAhead ? new Date() : undefined);
    this.credential = isClockAhead ? { ...credential, exp: NaN } : credential;
    this.connect = connect;
    this.addClient();
  }

  /** Now, or from the next connection on. */
  listen(topics: readonly string[]): void {
    this.lastTopics = topics;
    for (const topic of topics) this.topics.add(topic);
    if (this.client?.connected) this.client.subscribe([...topics], { qos: 0 });
  }

  ignore(topic: string): void {
    this.topics.delete(topic);
    if (this.client?.connected) this.client.unsubscribe(topic);
  }

  forgetAttempts(): void {
    this.attempt = 0;
    this.globalAttempt = 0;
  }

  close(): void {
    this.endClient();
    this.credential = undefined;
    this.lastTopics = [];
    this.forgetAttempts();
    this.doubtfulTime.set(undefined);
    this.status.set('');
  }

  private addClient(): void {
    const { connect, credential } = this;
    if (!connect || !credential) return;
    const client = connect({
      protocol: environment.broker.protocol,
      protocolVersion: 4,
      // Several windows may come back to the network in one millisecond.
      clientId: Date.now() + Math.random().toFixed(8).slice(2),
      queueQoSZero: false,
      keepalive: KEEPALIVE_S,
      // The library's own choice holds the clock of a worker against the page's. They differ once the
      // machine slept or its clock was set, and each new connection would be given up at once.
      // Hidden pages keep this pace too: each answer of the broker begins it anew, and browsers slow
      // down the timers that go on by themselves.
      timerVariant: 'native',
      reconnectPeriod: FIRST_WAIT_MS,
      resubscribe: false,
      transformWsUrl: () => brokerUrl(environment.broker, credential, new Date(serverNow())),
    });
    this.client = client;
    this.topics = new Set(this.lastTopics);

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
      whilePresent((topic, payload) => {
        // Also without a network there may be a way to the broker.
        this.status.set('');
        this.messages.next({ topic, payload: String(payload) });
      }),
    );
    // Without a listener an error would be thrown. The client tries again by itself.
    client.on('error', () => undefined);
  }

  private countClose({ exp }: MqttCredential): void {
    this.attempt++;
    // This machine's clock may have been set since the last answer.
    if (this.attempt > 1 && navigator.onLine) void askServerTime();
    const isRefused = this.attempt >= REFUSED_CLOSES && navigator.onLine;
    if (knowsServerTime()) this.doubtfulTime.set(undefined);
    else if (isRefused || this.doubtfulTime()) this.doubtfulTime.set(new Date());
    if (timeOf(exp) < serverNow() || this.globalAttempt >= MOST_CLIENTS) {
      this.forgetAttempts();
      this.endClient();
      this.status.set('reconnect');
      this.ended.next();
    } else if (this.attempt > MOST_CLOSES) {
      this.globalAttempt++;
      this.attempt = 0;
      this.replaceClient();
    }
  }

  private replaceClient(): void {
    this.endClient();
    this.addClient();
  }

  private endClient(): void {
    const client = this.client;
    this.client = undefined;
    client?.end(true);
  }
}

const timeOf = (exp: MqttCredential['exp']) => Number(exp) || Date.parse(String(exp));
