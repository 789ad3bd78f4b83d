import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const maps: KeptMap<unknown>[] = [];

/** A map that may survive a restart, so that a change to the server's code signs nobody out. */
export class KeptMap<Value> {
  private entries = new Map<string, Value>();
  private file?: string;

  constructor(private readonly name: string) {
    maps.push(this as KeptMap<unknown>);
  }

  get(key: string): Value | undefined {
    return this.entries.get(key);
  }

  values(): Value[] {
    return [...this.entries.values()];
  }

  set(key: string, value: Value): void {
    this.entries.set(key, value);
    this.save();
  }

  delete(key: string): void {
    this.entries.delete(key);
    this.save();
  }

  clear(): void {
    this.entries.clear();
    this.save();
  }

  /** Without a folder the entries live as long as the process. */
  keepIn(folder?: string): void {
    this.file = folder && join(folder, `${this.name}.json`);
    this.entries = new Map(this.file ? stored(this.file) : []) as Map<string, Value>;
  }

  private save(): void {
    if (this.file) {
      mkdirSync(dirname(this.file), { recursive: true });
      writeFileSync(this.file, JSON.stringify([...this.entries]), { mode: 0o600 });
    }
  }
}

export function keepMapsIn(folder?: string): void {
  maps.forEach((map) => map.keepIn(folder));
}

function stored(file: string): [string, unknown][] {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return [];
  }
}
