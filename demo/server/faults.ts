import { setTimeout as sleep } from 'node:timers/promises';

/** What happens to the next call of an operation, file or channel message. */
export interface Fault {
  /** An HTTP status, or the connection ends before anything is done. */
  fail?: number | 'connection';
  /** Milliseconds before it is looked at; Infinity waits until the fault is mended. */
  delay?: number;
  /** Refused with this `comment_id`. */
  refuse?: string;
  /** This instead of the true answer; an empty text for an empty one. */
  answer?: unknown;
  /** The true answer breaks off in the middle. */
  damage?: boolean;
  /** Carried out, but the connection ends before the answer, or stays silent until the caller gives up. */
  lose?: boolean | 'silently';
  /** The host lets browsers keep the answer for a year. */
  immutable?: boolean;
  /** How many calls it meets; one when left out. The app tries most requests up to three times. */
  times?: number;
}

interface Pending {
  name: string;
  fault: Fault;
  left: number;
  mended: Promise<void>;
  mend: () => void;
}

export class Faults {
  private pending: Pending[] = [];

  /** Returns what lifts the fault again and lets calls go that it holds back. */
  next(name: string, fault: Fault): () => void {
    let lift!: () => void;
    const mended = new Promise<void>(done => (lift = done));
    const mend = () => {
      this.pending = this.pending.filter(other => other !== entry);
      lift();
    };
    const entry: Pending = { name, fault, left: fault.times ?? 1, mended, mend };
    this.pending.push(entry);
    return mend;
  }

  /** The fault that meets this call, after its delay. */
  async meet(path: string): Promise<Fault> {
    const entry = this.pending.find(({ name, left }) => left > 0 && `/${path}`.endsWith(`/${name}`));
    if (!entry) return {};
    entry.left--;
    const { delay = 0 } = entry.fault;
    const wait = delay === Infinity ? [] : [sleep(delay)];
    if (delay) await Promise.race([entry.mended, ...wait]);
    return entry.fault;
  }

  clear() {
    [...this.pending].forEach(({ mend }) => mend());
  }
}
