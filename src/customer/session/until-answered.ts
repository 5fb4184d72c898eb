/**
 * A question that is asked until it is answered, less and less often. The newest one counts: an attempt is told by
 * `isWanted` whether a later one has taken its place, and says whether there was an answer.
 */
export class RetryingRequest {
  private run = 0;
  private retryTimer?: ReturnType<typeof setTimeout>;
  /** Attempts in a row that brought no answer. */
  failures = 0;

  constructor(private readonly attempt: (isLatest: () => boolean) => Promise<boolean>) {}

  async start() {
    this.stopRun();
    const { run } = this;
    const hasSucceeded = await this.attempt(() => run === this.run);
    if (run !== this.run) return;
    if (hasSucceeded) this.failures = 0;
    else this.retryTimer = setTimeout(() => this.start(), Math.min(2 ** ++this.failures, 60) * 1000);
  }

  /** Asks at once instead of after the pause, as when the connection is back. */
  retryNow() {
    if (this.retryTimer) void this.start();
  }

  cancel() {
    this.stopRun();
    this.failures = 0;
  }

  private stopRun() {
    this.run++;
    clearTimeout(this.retryTimer);
    this.retryTimer = undefined;
  }
}
