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
  /** The shift that holds the same typed times: they may have been meant for either. */
  sharedWith?: string;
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
    private readonly lastSaved: readonly string[],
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
    const { stored, sharedWith } = this.sheet;
    if (isCopy(this.sheet) && stored.header.shift) return stored.header.shift;
    return isTouched(this.sheet) ? sharedWith : undefined;
  }

  /** Another shift was saved since these times were read. */
  get isOld(): boolean {
    return !isCopy(this.sheet) && !this.mayBeLast(this.shift);
  }

  mayBeLast(shift: string): boolean {
    return this.lastSaved.includes(shift);
  }

  /** A shift that has no times of its own yet begins with what stands there. */
  choose(shift: string): ShiftSheets {
    const sheets = new Map(this.sheets);
    const own = sheets.get(shift);
    if (!own || (isCopy(own) && !isTouched(own))) {
      const stored = this.sourceFor(shift);
      const source = stored.header.shift;
      const before = sheets.get(source)!;
      const held = forShift(shift, this.held);
      const known = this.sheet.known.map((one) => forShift(shift, one));
      const isShared = isTouched(before);
      sheets.set(shift, { held, stored, known, sharedWith: isShared ? source : undefined });
      if (isShared) sheets.set(source, { ...before, sharedWith: shift });
    }
    return new ShiftSheets(shift, this.lastSaved, sheets);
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
      const [shown, ...sent] = known.map(withTyped);
      sheets.set(name, {
        ...sheet,
        held: withTyped(held),
        stored: now,
        // Whoever types what another shift has means it, once the shift has times of its own.
        known: [name === shift && isCopy(sheet) ? stored : shown, ...sent],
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
    return new ShiftSheets(this.shift, [...this.lastSaved, this.shift], sheets);
  }

  private get sheet(): Sheet {
    return this.sheets.get(this.shift)!;
  }

  /** Arrow keys pass other shifts on their way: the times are still those of the first one. */
  private sourceFor(shift: string): Schedule {
    const { stored, held } = this.sheet;
    const first = stored.header.shift;
    const isPassed = isCopy(this.sheet) && !hasChanges([stored], held);
    return isPassed && first && first !== shift ? stored : structuredClone(held);
  }
}

const untouched = (stored: Schedule): Sheet => ({
  held: structuredClone(stored),
  stored,
  known: [stored],
});
const forShift = (shift: string, { header, ...rest }: Schedule): Schedule =>
  structuredClone({ ...rest, header: { ...header, shift } });
const isCopy = ({ held, stored }: Sheet) => held.header.shift !== stored.header.shift;
const isTouched = ({ known, held }: Sheet) => hasChanges(known, held);
