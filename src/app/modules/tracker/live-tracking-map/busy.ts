/** Says whether something is under way: until it is done, or a given time has passed. */
export class Busy {
  isBusy = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly longestMs: number) {}

  /** Returns what ends it. */
  start(): () => void {
    clearTimeout(this.timer);
    this.isBusy = true;
    const end = () => {
      this.isBusy = false;
    };
    this.timer = setTimeout(end, this.longestMs);
    return end;
  }
}
