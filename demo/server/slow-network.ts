import { createHash } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';

/** Delays each response by 0.5 to 1.5 seconds, as on a phone network. The same seed produces the same delays. */
export class SlowNetwork {
  private seed?: string;
  private counts = new Map<string, number>();

  /** Starts delaying responses. Without a `seed`, stops delaying them. */
  start(seed?: string) {
    this.seed = seed;
    this.counts.clear();
  }

  /** Waits before the response to a request is sent. `name` is the name of the operation or file. */
  async delay(name: string) {
    if (!this.seed) return;
    const count = this.counts.get(name) ?? 0;
    this.counts.set(name, count + 1);
    const random = createHash('sha1').update(`${this.seed} ${name} ${count}`).digest().readUInt32BE() / 2 ** 32;
    await sleep(500 + 1000 * random);
  }
}
