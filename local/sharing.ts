import { randomBytes } from 'node:crypto';
import { Refusal, refuse } from './core/answers';
import { clock } from './core/clock';
import { instant, read } from './core/fields';
import { KeptMap } from './core/kept-map';
import type { Domain } from './core/services';
import { ownDevice, positionOf } from './fleet';

interface SharedDevice {
  deviceId: number;
  startDate: number;
  endDate: number;
}

const links = new KeptMap<SharedDevice>('links');

export const sharingOperations: Domain = ({ api }) => {
  api.post('devices/:id/share', ({ user, params, headers, body }) => {
    const { deviceId } = ownDevice(user, params['id']);
    const { startDate, endDate } = read(body, { startDate: instant, endDate: instant });
    if (endDate <= startDate || endDate <= clock.now()) {
      refuse('The end must lie after the start, and ahead');
    }
    const token = randomBytes(16).toString('base64url');
    links.set(token, { deviceId, startDate, endDate });
    return `${headers['origin'] ?? `http://${headers['host']}`}/#/shared/device/${token}`;
  });

  /** For everybody who has the link. */
  api.open.get('vehicles/track', ({ headers }) => {
    const link = links.get(headers['sharing-auth-token'] ?? '');
    const now = clock.now();
    const position =
      link && link.startDate <= now && now < link.endDate && positionOf(link.deviceId);
    if (!position) {
      // The page behind the link looks at the HTTP status alone.
      throw new Refusal(['Nothing is shared here now'], 404, 404);
    }
    return position;
  });
};
