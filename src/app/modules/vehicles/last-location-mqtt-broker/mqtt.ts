import { InjectionToken } from '@angular/core';
import type { MqttClient, connect } from 'mqtt';

export type { MqttClient };
export type Connect = typeof connect;

/** Loads the MQTT library, which is large, when the first vehicle is followed. */
export const LOAD_MQTT = new InjectionToken<() => Promise<Connect>>('load MQTT', {
  factory: () => () => import('mqtt').then((mqtt) => mqtt.connect),
});
