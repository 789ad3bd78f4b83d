import { type Schedule, type StopTimes, isSame } from './schedule';

/** Values by the names of their fields, see `nameOf`. */
type Fields = Readonly<Record<string, StopTimes[StopField]>>;

const STOP_FIELDS = ['stoppageTime', 'loadingReciept', 'weight', 'rate', 'advanceGiven'] as const;
type StopField = (typeof STOP_FIELDS)[number];

interface Sheet {
  /** The shift whose times these are: another one, until its own are known. */
  of: string;
  /** As read or saved last, or as they stood there when the shift was chosen. */
  times: Fields;
  /** Over them. */
  typed: Fields;
  /** Without an answer: what was typed may be stored. */
  isSent?: boolean;
  /** Another shift was chosen since something was typed. */
  isLeft?: boolean;
}

/**
 * The times of a route, with a sheet for each shift. Each step makes new sheets. The server tells
 * the times of the shift that was saved last alone.
 */
export class ShiftSheets {
  static of(stored: Schedule): ShiftSheets {
    return new ShiftSheets(stored, stored.header.shift, new Map(), [], []).read(stored);
  }

  private constructor(
    private readonly stored: Schedule,
    readonly shift: string,
    private readonly sheets: ReadonlyMap<string, Sheet>,
    /** The shifts that may have been saved last. */
    private readonly lastSaved: readonly string[],
    /** Those that were read or saved since somebody else saved one. */
    private readonly fresh: readonly string[],
  ) {}

  /** What stands on the screen. */
  get held(): Schedule {
    return this.fill({ ...this.sheet.times, ...this.sheet.typed });
  }

  /** As the stops were before anything was typed, also for the shift that these times are from. */
  get shown(): StopTimes[] {
    const { of } = this.sheet;
    const source = this.sheets.get(of);
    // A copy may hold what was typed for the shift that it is from.
    return source?.of === of ? this.fill(source.times).stops : this.stored.stops;
  }

  /** Whose times these are, if not the chosen shift's. */
  get otherShift(): string | undefined {
    return this.sheet.of === this.shift ? undefined : this.sheet.of;
  }

  get isOld(): boolean {
    return this.sheet.of === this.shift && !this.fresh.includes(this.shift);
  }

  /** The user comes back to what he typed and didn't submit, or doesn't know whether it is stored. */
  get isUnsaved(): boolean {
    return !!this.sheet.isLeft && !this.otherShift && changesIn(this.sheet).length > 0;
  }

  mayBeLast(shift: string): boolean {
    return this.lastSaved.includes(shift);
  }

  /** Also what stood there already: a field that is given another value rewrites itself. */
  type(value: Fields[string], field: 'from' | 'to' | StopField, stop?: number): ShiftSheets {
    const name = nameOf(field, this.stored.stops, stop);
    return this.with({ typed: { ...this.sheet.typed, [name]: value } });
  }

  /** As if what stood there before were typed: that also overwrites what was sent. */
  discard(): ShiftSheets {
    const { times, typed, isSent } = this.sheet;
    const before = Object.keys(typed).map((name) => [name, times[name]]);
    return this.with({ typed: Object.fromEntries(before), isLeft: isSent });
  }

  /** A shift without a sheet begins with what stands there. */
  choose(shift: string): ShiftSheets {
    const { of, times, typed, isSent } = this.sheet;
    const sheets = new Map(this.sheets);
    // Arrow keys pass other shifts on their way.
    const isPassed = of !== this.shift && !isSent && !Object.keys(typed).length;
    if (isPassed) sheets.delete(this.shift);
    else if (changesIn(this.sheet).length) sheets.set(this.shift, { ...this.sheet, isLeft: true });
    if (!sheets.has(shift)) {
      const source = isPassed && of !== shift ? of : this.shift;
      const begun = { of: source, times: { ...times, ...typed }, typed: {} };
      // What was typed before any shift was chosen was typed for this one.
      sheets.set(shift, this.shift ? begun : this.sheet);
    }
    return new ShiftSheets(this.stored, shift, sheets, this.lastSaved, this.fresh);
  }

  /** The shift that was read is as stored now, but for what the user has typed. */
  read(stored: Schedule): ShiftSheets {
    const { shift } = stored.header;
    const before = this.sheets.get(shift) ?? { times: {}, typed: {} };
    const typed = Object.fromEntries(changesIn(before));
    const sheet = { ...before, of: shift, times: fieldsOf(stored), typed };
    const sheets = new Map(this.sheets).set(shift, sheet);
    const fresh = this.mayBeLast(shift) ? [...this.fresh, shift] : [shift];
    return new ShiftSheets(stored, this.shift, sheets, [shift], fresh);
  }

  saved(): ShiftSheets {
    const times = fieldsOf(this.held);
    const sheet = { of: this.shift, times, typed: {}, isSent: false, isLeft: false };
    return this.with(sheet, [this.shift], [...this.fresh, this.shift]);
  }

  /** Nobody knows whether it was saved. */
  sent(): ShiftSheets {
    return this.with({ isSent: true }, [...this.lastSaved, this.shift]);
  }

  private get sheet(): Sheet {
    return this.sheets.get(this.shift)!;
  }

  /** With this change of the chosen shift's sheet. */
  private with(
    change: Partial<Sheet>,
    lastSaved = this.lastSaved,
    fresh = this.fresh,
  ): ShiftSheets {
    const sheets = new Map(this.sheets).set(this.shift, { ...this.sheet, ...change });
    return new ShiftSheets(this.stored, this.shift, sheets, lastSaved, fresh);
  }

  /** The stops as they were read last, with these values. */
  private fill(values: Fields): Schedule {
    const { stops, ...route } = this.stored;
    return {
      ...route,
      header: { shift: this.shift, from: values['from'] as string, to: values['to'] as string },
      stops: stops.map(({ stoppageName, priorityId }, i) => ({
        stoppageName,
        priorityId,
        ...Object.fromEntries(STOP_FIELDS.map((field) => [field, values[nameOf(field, stops, i)]])),
      })),
    };
  }
}

/** What equals the times that it lies on was taken back. */
function changesIn({ times, typed, isSent }: Omit<Sheet, 'of'>): [string, Fields[string]][] {
  return Object.entries(typed).filter(([n, value]) => isSent || !isSame(value, times[n]));
}

function fieldsOf({ header: { from, to }, stops }: Schedule): Fields {
  const values = stops.flatMap((stop, i) =>
    STOP_FIELDS.map((field) => [nameOf(field, stops, i), stop[field]]),
  );
  return { from, to, ...Object.fromEntries(values) };
}

/** A stop's is known by its stop's name, and the how manyth of that name it is, of how many. */
function nameOf(field: string, stops: readonly StopTimes[], i?: number): string {
  if (i === undefined) return field;
  const { stoppageName } = stops[i];
  const isSameName = (stop: StopTimes) => stop.stoppageName === stoppageName;
  const [before, all] = [stops.slice(0, i), stops].map((some) => some.filter(isSameName).length);
  return JSON.stringify([field, stoppageName, before, all]);
}
