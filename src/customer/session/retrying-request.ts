/**
 * Repeats a request until it succeeds, with growing delays.
 *
 * `attempt` sends the request, and resolves with false if it has to be repeated. Each call of `start()` replaces the
 * attempt that is in progress; `isLatest` then returns false for the former attempt.
 */
export class RetryingRequest {
  private runNumber = 0;
  private retryTimer?: ReturnType<typeof setTimeout>;
  /** Failed attempts in a row. */
  failureCount = 0;

  constructor(private readonly attempt: (isLatest: () => boolean) => Promise<boolean>) {}

  async start() {
    this.stopRun();
    const { runNumber } = this;
    const hasSucceeded = await this.attempt(() => runNumber === this.runNumber);
    if (runNumber !== this.runNumber) return;
    if (hasSucceeded) this.failureCount = 0;
    else this.retryTimer = setTimeout(() => this.start(), Math.min(2 ** ++this.failureCount, 60) * 1000);
  }

  /** Retries without waiting for the delay, such as when the connection is back. */
  retryNow() {
    if (this.retryTimer) void this.start();
  }

  cancel() {
    this.stopRun();
    this.failureCount = 0;
  }

  private stopRun() {
    this.runNumber++;
    clearTimeout(this.retryTimer);
    this.retryTimer = undefined;
  }
}
