import { createHash } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';

/**
 * The way back to the browser. On a phone network each answer takes half a second to one and a half, be it a file's or an
 * operation's; the same seed makes the same ones late.
 */
export class Line {
  private seed?: string;
  private answers = new Map<string, number>();

  /** Without a seed answers come at once. */
  slow(seed?: string) {
    this.seed = seed;
    this.answers.clear();
  }

  /** What has been answered is on its way for so long. */
  async carry(name: string) {
    if (!this.seed) return;
    const count = this.answers.get(name) ?? 0;
    this.answers.set(name, count + 1);
    const chance = createHash('sha1').update(`${this.seed} ${name} ${count}`).digest().readUInt32BE() / 2 ** 32;
    await sleep(500 + 1000 * chance);
  }
}
