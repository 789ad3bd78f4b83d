import { readOutlines } from './read-outlines';
import { readRoads } from './read-roads';
import type { Readings } from './reader';

addEventListener('message', async ({ data, ports: [port] }: MessageEvent) => {
  const { kind, address } = data as { kind: keyof Readings; address: string };
  try {
    const answer = await fetch(address);
    if (!answer.ok) throw new Error(`Map data "${kind}": status ${answer.status}`);
    if (kind === 'roads') {
      const roads = readRoads(await answer.json());
      port.postMessage(roads, [roads.xy.buffer]);
    } else {
      const outlines = readOutlines(await answer.json());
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
