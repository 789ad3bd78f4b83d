import type { EpochMs, NumberText } from './values';

/** Temporary credentials of the live-position broker; the first record counts. */
export interface MqttCredentials {
  records: MqttCredential[];
}

export interface MqttCredential {
  accessKey: string;
  secretKey: string;
  sessionToken: string;
  /** When they expire. */
  exp: EpochMs | string;
}

type Cell = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11 | 12 | 13 | 14 | 15 | 16;

/** Last message of a battery pack: cells B1 to B16 in volts, sensors T1 to T5 in °C or "NC". */
export type BatteryLastData = {
  protocol?: string;
  betteryCellCount?: NumberText;
  temperatureSensorCount?: NumberText;
} & { [cell in `B${Cell}`]?: NumberText } & { [sensor in `T${1 | 2 | 3 | 4 | 5}`]?: NumberText };
