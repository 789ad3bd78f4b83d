import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, type Subscription, concat, timer } from 'rxjs';

import type { BatteryLastData, Id, LastLocation } from '../../../entity';
import { SignedInSession } from '../../../utils';
import { BrokerAccess } from './broker-access';
import { BrokerConnection } from './broker-connection';
import { LOAD_MQTT } from './mqtt';

const LOCATION_TOPIC = 'topic/gps/lastLocation/';
const BATTERY_TOPIC = 'topic/battery/lastData/';
/** Monitoring that was granted may begin a little later. */
const MONITORING_BEGINS_MS = 5_000;

/**
 * Brings positions and battery readings of the followed devices from the message broker: one
 * connection for the whole page, from the first device that is followed to the end of the session.
 */
@Injectable({ providedIn: 'root' })
export class LastLocationMqttBrokerService {
  private readonly access = inject(BrokerAccess);
  private readonly connection = inject(BrokerConnection);
  private readonly loadMqtt = inject(LOAD_MQTT);

  readonly status = this.connection.status.asReadonly();
  readonly doubtfulTime = this.connection.doubtfulTime.asReadonly();
  /** No positions come, since the server refuses what they need. It is asked again and again. */
  readonly isRefused = this.access.isRefused;

  /** What was asked for, by topic. */
  private readonly streams = new Map<string, Subject<LastLocation & BatteryLastData>>();
  /** The device followed last. */
  private deviceId = '';
  /** Credentials under way. */
  private opening?: Subscription;
  /** Requests under way, by device. */
  private readonly monitoring = new Map<string, Subscription>();
  /** Devices that the broker has called "expired", and brought no position of since. */
  private readonly expired = new Set<string>();

  constructor() {
    this.connection.messages.subscribe(({ topic, payload }) => this.handOver(topic, payload));
    this.connection.ended.subscribe(() => {
      if (this.isWatched()) this.requestCredentialsAndConnect(this.deviceId);
      // Whoever follows a device next opens it.
      else this.connection.close();
    });
    inject(SignedInSession).ended.subscribe(() => this.forget());
  }

  /** Fetches the broker's library before the first device is followed. */
  fetchAhead(): void {
    // Whoever follows a device is told if that fails.
    this.loadMqtt().catch(() => undefined);
  }

  /** Asks at once for what was refused. */
  retry(): void {
    this.access.retry();
  }

  /** Follows a device. The stream replays nothing. */
  addDevice(deviceId: Id): Observable<LastLocation> {
    this.deviceId = String(deviceId);
    const stream = this.streamOf(LOCATION_TOPIC + deviceId);
    this.requestCredentialsAndConnect(this.deviceId);
    return stream;
  }

  /** Readings of a device that `addDevice` follows. */
  addBattery(deviceId: Id): Observable<BatteryLastData> {
    return this.streamOf(BATTERY_TOPIC + deviceId);
  }

  removeConnection(deviceId: Id): void {
    this.endStream(LOCATION_TOPIC + deviceId);
  }

  /** The connection itself stays for the next device. */
  removeAllConnections(): void {
    for (const topic of this.streams.keys()) {
      if (topic.startsWith(LOCATION_TOPIC)) this.endStream(topic);
    }
    this.connection.forgetAttempts();
  }

  private requestCredentialsAndConnect(deviceId: string): void {
    this.access.forgetRefusals();
    this.monitorLocation(deviceId);
    this.connection.listen([LOCATION_TOPIC + deviceId, BATTERY_TOPIC + deviceId]);
    if (this.connection.isOpen) return;
    if (this.opening?.closed === false) {
      this.access.askNow();
      return;
    }
    this.opening = this.access
      .credentials(
        () => LOCATION_TOPIC + this.deviceId,
        () => this.isWatched(),
      )
      .subscribe({
        next: ([credential, connect]) => this.connection.open(connect, credential),
        // Nobody needs them any more.
        complete: () => this.connection.isOpen || this.connection.close(),
      });
  }

  /** Asks the server to publish the device's positions for a while. */
  private monitorLocation(deviceId: string): void {
    if (!deviceId) return;
    this.monitoring.get(deviceId)?.unsubscribe();
    this.expired.delete(deviceId);
    const isNeeded = () => this.isFollowed(deviceId);
    const begun = concat(this.access.monitor(deviceId, isNeeded), timer(MONITORING_BEGINS_MS));
    this.monitoring.set(deviceId, begun.subscribe({ complete: () => this.renew(deviceId) }));
  }

  private renew(deviceId: string): void {
    if (this.expired.has(deviceId) && this.isFollowed(deviceId)) this.monitorLocation(deviceId);
  }

  private isFollowed(deviceId: string): boolean {
    return deviceId === this.deviceId && this.isWatched();
  }

  private isWatched(): boolean {
    return [...this.streams.values()].some(({ observed }) => observed);
  }

  private handOver(topic: string, payload: string): void {
    const id = topic.slice(topic.lastIndexOf('/') + 1);
    if (payload === 'expired') {
      this.expired.add(id);
      // Until the monitoring has begun, it may say so once or again and again.
      const isAsked = this.monitoring.get(id)?.closed === false;
      if (!isAsked) this.renew(id);
      return;
    }
    if (topic.startsWith(LOCATION_TOPIC)) this.expired.delete(id);
    const message = read(payload);
    if (message) this.streams.get(topic)?.next(message);
  }

  private streamOf(topic: string) {
    const stream = this.streams.get(topic) ?? new Subject<LastLocation & BatteryLastData>();
    this.streams.set(topic, stream);
    return stream;
  }

  private endStream(topic: string): void {
    this.connection.ignore(topic);
    this.streams.get(topic)?.complete();
    this.streams.delete(topic);
  }

  /** The next user of this window begins with nothing. */
  private forget(): void {
    for (const topic of this.streams.keys()) this.endStream(topic);
    this.opening?.unsubscribe();
    this.monitoring.forEach((request) => request.unsubscribe());
    this.monitoring.clear();
    this.access.forgetRefusals();
    this.connection.close();
    this.deviceId = '';
  }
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
