/*
 * Passes each request to a worker and returns a promise for its answer. A worker is started at the
 * first request of its kind and then kept. Every call has its own message channel, so answers to
 * overlapping requests can't be confused.
 */
import { workerError } from '../../../missing-code';
import type { OutlineData } from './outlines';
import type { RoadData } from './read-roads';

export interface Readings {
  outlines: OutlineData;
  roads: RoadData;
}

const workers = new Map<keyof Readings, Worker>();

/** Fetches and reads map data beside the page: that takes longer than a map may stand still. */
export function read<K extends keyof Readings>(kind: K, url: string): Promise<Readings[K]> {
  let worker = workers.get(kind);
  if (!worker) {
    worker = new Worker(new URL('./reader.worker', import.meta.url), { type: 'module' });
    workers.set(kind, worker);
  }
  const { port1, port2 } = new MessageChannel();
  // A worker would resolve a relative address against its own script, not against the page.
  const address = new URL(url, document.baseURI).href;
  worker.postMessage({ kind, address }, [port2]);
  const over = new AbortController();
  return new Promise((resolve, reject) => {
    port1.onmessage = ({ data }: MessageEvent<Readings[K] | string>) => {
      over.abort();
      port1.close();
      if (typeof data === 'string') reject(new Error(data));
      else resolve(data);
    };
    const failed = (event: ErrorEvent) => {
      // The next request of this kind then starts a new worker.
      workers.delete(kind);
      reject(workerError(event));
    };
    worker.addEventListener('error', failed, { signal: over.signal });
  });
}
