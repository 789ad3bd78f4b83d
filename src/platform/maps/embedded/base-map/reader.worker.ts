/*
 * Fetches the address in each message, reads the answer by its kind and posts the result to the
 * port that came along. A failure goes back as a string, which the asking side tells from data by
 * its type.
 */
import { fetchJson } from '../fetch-json';
import { readOutlines } from './read-outlines';
import { readRoads } from './read-roads';
import type { Readings } from './reader';

addEventListener('message', async ({ data, ports: [port] }: MessageEvent) => {
  const { kind, address } = data as { kind: keyof Readings; address: string };
  try {
    const name = `Map data "${kind}"`;
    if (kind === 'roads') {
      const roads = readRoads(await fetchJson(name, address));
      port.postMessage(roads, [roads.xy.buffer]);
    } else {
      const outlines = readOutlines(await fetchJson(name, address));
      const lines = [...outlines.land, ...outlines.borders];
      port.postMessage(
        outlines,
        lines.map(({ buffer }) => buffer),
      );
    }
  } catch (error) {
    port.postMessage(String(error));
  }
});
