import type { Evented, Listener } from '../types';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each event has its own arguments
type Handler = (...args: any[]) => void;

/** What can be listened to. One failing listener keeps no other from hearing of the event. */
export class Events implements Evented {
  private readonly handlers = new Map<string, { run: Handler }[]>();

  addListener(name: string, run: Handler): Listener {
    const entry = { run };
    this.handlers.set(name, [...(this.handlers.get(name) ?? []), entry]);
    this.listenersChanged();
    return {
      remove: () => {
        this.handlers.set(
          name,
          this.handlers.get(name)!.filter((other) => other !== entry),
        );
        this.listenersChanged();
      },
    };
  }

  fire(name: string, ...args: unknown[]): void {
    for (const { run } of this.handlers.get(name) ?? []) guarded(() => run(...args));
  }

  protected hasListener(name: string): boolean {
    return !!this.handlers.get(name)?.length;
  }

  protected listenersChanged(): void {
    // For those who show that somebody listens.
  }
}

/** Runs a caller's code. What it throws reaches the page's error handling, not the map's loops. */
export function guarded(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportError(error);
  }
}
