import { createHash } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';

/** Delays each response by 0.5 to 1.5 seconds, as on a phone network. The same seed produces the same delays. */
export class Line {
  private seed?: string;
  private answers = new Map<string, number>();

  /** Begins to delay responses; without a seed, stops it. */
  slow(seed?: string) {
    this.seed = seed;
    this.answers.clear();
  }

  /** Waits for the delay of the next response with this name. */
  async carry(name: string) {
    if (!this.seed) return;
    const count = this.answers.get(name) ?? 0;
    this.answers.set(name, count + 1);
    const chance = createHash('sha1').update(`${this.seed} ${name} ${count}`).digest().readUInt32BE() / 2 ** 32;
    await sleep(500 + 1000 * chance);
  }
}
