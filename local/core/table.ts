import { nothing } from './answers';

const tables: { reset(): void }[] = [];

/** Records of one kind, kept in memory. Every start of the server begins with the same ones. */
export class Table<Row extends Record<Key, number>, Key extends string> {
  private rows = new Map<number, Row>();
  private lastId = 0;

  constructor(
    private readonly key: Key,
    private readonly seed: () => Row[],
  ) {
    tables.push(this);
  }

  all(): Row[] {
    return [...this.rows.values()];
  }

  find(id: unknown): Row | undefined {
    return this.rows.get(Number(id));
  }

  /** Gives the new record the next free id, and the first place in its lists. */
  add(row: Omit<Row, Key>): Row {
    const added = { ...row, [this.key]: ++this.lastId } as unknown as Row;
    this.rows = new Map([[this.lastId, added], ...this.rows]);
    return added;
  }

  remove(id: unknown): void {
    this.rows.delete(Number(id));
  }

  reset(): void {
    const seeded = this.seed();
    this.rows = new Map(seeded.map((row) => [row[this.key], row]));
    // New records stand out, and ids of the seeds stay free for more of them.
    this.lastId = Math.max(5000, ...this.rows.keys());
  }
}

export function resetTables(): void {
  tables.forEach((table) => table.reset());
}

/**
 * One page of a list, as `p` and `ps` ask for it. `st` keeps the rows in which one of the `searched`
 * texts holds it.
 */
export function page<Row>(
  query: Record<string, string | undefined>,
  rows: Row[],
  searched: (row: Row) => unknown[] = () => [],
): { page: number; records: Row[]; totalRecords: number } {
  const wanted = (query['st'] ?? '').trim().toLowerCase();
  const found = wanted
    ? rows.filter((row) =>
        searched(row).some((value) => `${value ?? ''}`.toLowerCase().includes(wanted)),
      )
    : rows;
  if (!found.length) {
    nothing();
  }
  const number = wholeNumber(query['p'], 0);
  const size = Math.max(1, wholeNumber(query['ps'], 10));
  return {
    page: number,
    records: found.slice(number * size, (number + 1) * size),
    totalRecords: found.length,
  };
}

function wholeNumber(text: string | undefined, otherwise: number): number {
  return text && /^\d{1,9}$/.test(text) ? Number(text) : otherwise;
}
