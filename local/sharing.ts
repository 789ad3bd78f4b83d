/*
 * Makes links through which a device can be followed for a limited time, and answers whoever opens
 * one. Sharing stores the link under a random token, and tracking finds it again by that token,
 * sent in a header. The list of links also holds some that are worked out from past journeys;
 * these are not stored, so tracking does not know them.
 */
import { createHash, randomBytes } from 'node:crypto';
import { Refusal, refuse } from './core/answers';
import { clock, MINUTE } from './core/clock';
import { instant, read } from './core/fields';
import { KeptMap } from './core/kept-map';
import type { Domain } from './core/services';
import { ownDevice, positionOf } from './fleet';
import { journeysOf } from './history';

interface SharedDevice {
  deviceId: number;
  startDate: number;
  endDate: number;
  createdTime: number;
  url: string;
}

/**
 * By token, which is also the last part of the `url`. Links stay here after their end, because
 * `linksOf` still lists them as expired.
 */
const links = new KeptMap<SharedDevice>('links');

/** The links to a device that were made in the window, oldest first. */
export function linksOf(deviceId: number, from: number, to: number) {
  // Read once, so that all links are judged by the same moment. A link that ends right now is
  // expired and one that starts right now is active, just as tracking sees it.
  const now = clock.now();
  return [...earlierLinks(deviceId, from, to), ...links.values()]
    .filter((link) => link.deviceId === deviceId)
    .filter(({ createdTime }) => from <= createdTime && createdTime <= to)
    .sort((a, b) => a.createdTime - b.createdTime)
    .map(({ deviceId: _, ...link }) => ({
      ...link,
      status: link.endDate <= now ? 'Expired' : link.startDate <= now ? 'Active' : 'Scheduled',
    }));
}

/** Now and then the office sent somebody a link to a journey. */
function earlierLinks(deviceId: number, from: number, to: number): SharedDevice[] {
  // Takes finished journeys whose start, in whole seconds, divides by 7: second 14 gives a link,
  // second 15 none. The same journey is thus chosen every time.
  return journeysOf(deviceId, from, to)
    .filter(({ start, over }) => over && Math.floor(start / 1000) % 7 === 0)
    .map(({ start, end }) => {
      // Hashed from device and start, so the address stays the same on each call. Its 22
      // characters are as many as 16 random bytes give below.
      const token = createHash('sha256').update(`${deviceId} ${start}`).digest('base64url');
      return {
        deviceId,
        startDate: start,
        endDate: end,
        createdTime: start - 10 * MINUTE,
        url: `https://fleet.marigold.example/#/shared/device/${token.slice(0, 22)}`,
      };
    });
}

export const sharingOperations: Domain = ({ api }) => {
  api.post('devices/:id/share', 'SHARE_LOCATION', ({ user, params, headers, body }) => {
    const { deviceId } = ownDevice(user, params['id']);
    const { startDate, endDate } = read(body, { startDate: instant, endDate: instant });
    // The start may lie in the past, as long as the end is still ahead.
    if (endDate <= startDate || endDate <= clock.now()) {
      refuse('The end must lie after the start, and ahead');
    }
    const token = randomBytes(16).toString('base64url');
    // The link leads to the page from which it was shared; a client that names no origin gets the
    // server's own address.
    const url = `${headers['origin'] ?? `http://${headers['host']}`}/#/shared/device/${token}`;
    links.set(token, { deviceId, startDate, endDate, createdTime: clock.now(), url });
    return url;
  });

  /** For everybody who has the link. */
  api.open.get('vehicles/track', ({ headers }) => {
    const link = links.get(headers['sharing-auth-token'] ?? '');
    const now = clock.now();
    // A device without a position ends in the same refusal as an unknown, early or expired link.
    const position =
      link && link.startDate <= now && now < link.endDate && positionOf(link.deviceId);
    if (!position) {
      // The page behind the link looks at the HTTP status alone.
      throw new Refusal(['Nothing is shared here now'], 404, 404);
    }
    return position;
  });
};
