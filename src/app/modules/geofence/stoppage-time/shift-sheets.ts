import {
  type Schedule,
  type StopTimes,
  hasChanges,
  hasSameStops,
  layOver,
  withStopsOf,
} from './schedule';

interface Sheet {
  /** What the user changes, in place. */
  held: Schedule;
  /** As it was read last, or what the sheet began with: the times of another shift. */
  stored: Schedule;
  /** What the user was shown before he typed, and what he sent since without an answer. */
  known: Schedule[];
  /** The shift that was chosen after something had been typed here, maybe for that one. */
  typedFor?: string;
}

/**
 * The times of a route, with a sheet for each shift. Nothing here changes but what the user types:
 * all else makes new sheets. The server tells the times of the shift that was saved last alone.
 */
export class ShiftSheets {
  static of(stored: Schedule): ShiftSheets {
    const { shift } = stored.header;
    return new ShiftSheets(shift, [shift], new Map([[shift, untouched(stored)]]));
  }

  private constructor(
    readonly shift: string,
    /** The shifts that may have been saved last. */
    private readonly last: readonly string[],
    private readonly sheets: ReadonlyMap<string, Sheet>,
  ) {}

  get held(): Schedule {
    return this.sheet.held;
  }

  get shown(): StopTimes[] {
    return this.sheet.known[0].stops;
  }

  /** Whose times these are, or may be, if not the chosen shift's. */
  get otherShift(): string | undefined {
    const { stored, typedFor } = this.sheet;
    if (isCopy(this.sheet) && stored.header.shift) return stored.header.shift;
    return isTouched(this.sheet) ? typedFor : undefined;
  }

  /** Another shift was saved since these times were read. */
  get isOld(): boolean {
    return !isCopy(this.sheet) && !this.mayBeLast(this.shift);
  }

  mayBeLast(shift: string): boolean {
    return this.last.includes(shift);
  }

  /** A shift that has no times of its own yet begins with what stands there. */
  choose(shift: string): ShiftSheets {
    const [from, own] = [this.sheet, this.sheets.get(shift)];
    if (own && (!isCopy(own) || isTouched(own))) {
      return new ShiftSheets(shift, this.last, this.sheets);
    }
    const copy = (schedule: Schedule): Schedule => {
      const { header, ...rest } = structuredClone(schedule);
      return { ...rest, header: { ...header, shift } };
    };
    // Arrow keys pass other shifts on their way: the times are still those of the first one.
    const isPassed =
      !['', this.shift, shift].includes(from.stored.header.shift) &&
      !hasChanges([from.stored], from.held);
    const stored = isPassed ? from.stored : structuredClone(from.held);
    const known = from.known.map(copy);
    const sheets = new Map(this.sheets).set(shift, { held: copy(from.held), stored, known });
    const source = stored.header.shift;
    const before = sheets.get(source)!;
    if (isTouched(before)) sheets.set(source, { ...before, typedFor: shift });
    return new ShiftSheets(shift, this.last, sheets);
  }

  /** The shift that was read is as stored now, but for what the user has typed. */
  read(stored: Schedule): ShiftSheets {
    const { shift } = stored.header;
    const fit = (one: Schedule) => (hasSameStops(stored, one) ? one : withStopsOf(stored, one));
    const sheets = new Map([[shift, untouched(stored)], ...this.sheets]);
    for (const [name, sheet] of sheets) {
      const [held, known] = [fit(sheet.held), sheet.known.map(fit)];
      const now = name === shift ? stored : fit(sheet.stored);
      const withTyped = (values: Schedule) => layOver(now, known, held, values);
      sheets.set(name, {
        ...sheet,
        held: withTyped(held),
        stored: now,
        known: known.map(withTyped),
      });
    }
    return new ShiftSheets(this.shift, [shift], sheets);
  }

  saved(): ShiftSheets {
    const sheets = new Map(this.sheets).set(this.shift, untouched(this.held));
    return new ShiftSheets(this.shift, [this.shift], sheets);
  }

  /** Nobody knows whether it was saved. */
  sent(): ShiftSheets {
    const known = [...this.sheet.known, structuredClone(this.held)];
    const sheets = new Map(this.sheets).set(this.shift, { ...this.sheet, known });
    return new ShiftSheets(this.shift, [...this.last, this.shift], sheets);
  }

  private get sheet(): Sheet {
    return this.sheets.get(this.shift)!;
  }
}

const untouched = (stored: Schedule): Sheet => ({
  held: structuredClone(stored),
  stored,
  known: [stored],
});
const isCopy = ({ held, stored }: Sheet) => held.header.shift !== stored.header.shift;
const isTouched = ({ known, held }: Sheet) => hasChanges(known, held);
