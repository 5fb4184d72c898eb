/**
 * A question that is asked until it is answered, less and less often. The newest one counts: an attempt is told by
 * `isWanted` whether a later one has taken its place, and says whether there was an answer.
 */
export class UntilAnswered {
  private turn = 0;
  private next?: ReturnType<typeof setTimeout>;
  /** Attempts in a row that brought no answer. */
  failures = 0;

  constructor(private readonly attempt: (isWanted: () => boolean) => Promise<boolean>) {}

  async ask() {
    this.rest();
    const { turn } = this;
    const answered = await this.attempt(() => turn === this.turn);
    if (turn !== this.turn) return;
    if (answered) this.failures = 0;
    else this.next = setTimeout(() => this.ask(), Math.min(2 ** ++this.failures, 60) * 1000);
  }

  /** Asks at once instead of after the pause, as when the connection is back. */
  hurry() {
    if (this.next) void this.ask();
  }

  end() {
    this.rest();
    this.failures = 0;
  }

  private rest() {
    this.turn++;
    clearTimeout(this.next);
    this.next = undefined;
  }
}
