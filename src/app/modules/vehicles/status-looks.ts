import type { VehicleStatusKey } from '../tracker';

/** A vehicle's state in a word and a shape: colour never stands alone. */
export const STATUS_LOOKS: Record<
  VehicleStatusKey,
  { label: string; icon: string; badge: string; button: string }
> = {
  moving: {
    label: 'Running',
    icon: 'fa-play',
    badge: 'badge-success',
    button: 'btn-outline-success',
  },
  idle: { label: 'Idle', icon: 'fa-pause', badge: 'badge-warning', button: 'btn-outline-warning' },
  stopped: {
    label: 'Stopped',
    icon: 'fa-stop',
    badge: 'badge-danger',
    button: 'btn-outline-danger',
  },
  'no-data': {
    label: 'No Data',
    icon: 'fa-question',
    badge: 'badge-default',
    button: 'btn-secondary',
  },
};
