/*
 * Maps each vehicle state to the label, CSS colour, icon class, badge class and button class that
 * stand for it on screen; the Record type makes the compiler demand an entry for every
 * VehicleStatusKey, so a new state cannot go without a look.
 */
import type { VehicleStatusKey } from '../tracker/vehicle-state';

export interface StatusLook {
  label: string;
  color: string;
  icon: string;
  badge: string;
  button: string;
}

/** A vehicle's state in a word, a colour and a shape: colour never stands alone. */
export const STATUS_LOOKS: Record<VehicleStatusKey, StatusLook> = {
  moving: {
    label: 'Running',
    color: 'var(--vk-running)',
    icon: 'fa-play',
    badge: 'badge-success',
    button: 'btn-outline-success',
  },
  idle: {
    label: 'Idle',
    color: 'var(--vk-idle)',
    icon: 'fa-pause',
    badge: 'badge-warning',
    button: 'btn-outline-warning',
  },
  stopped: {
    label: 'Stopped',
    color: 'var(--vk-stopped)',
    icon: 'fa-stop',
    badge: 'badge-danger',
    button: 'btn-outline-danger',
  },
  'no-data': {
    label: 'No Data',
    color: 'var(--vk-no-data)',
    icon: 'fa-question',
    badge: 'badge-default',
    button: 'btn-secondary',
  },
};
