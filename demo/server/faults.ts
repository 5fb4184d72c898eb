import { setTimeout as sleep } from 'node:timers/promises';

/** Fault that affects the next request for an operation, a file or a channel message. */
export interface Fault {
  /** HTTP status to return, or 'connection' to close the connection. The request is not processed. */
  fail?: number | 'connection';
  /** Milliseconds before the request is processed; `Infinity` waits until the fault is removed. */
  delay?: number;
  /** `comment_id` of the refusal to return. */
  refuse?: string;
  /** Body to return instead of the real one; an empty string for an empty body. */
  answer?: unknown;
  /** Sends only the first half of the real response. */
  damage?: boolean;
  /**
   * Processes the request, but sends no response: closes the connection, or with 'silently' waits until the app gives
   * up.
   */
  lose?: boolean | 'silently';
  /** Lets browsers cache the response for a year. */
  immutable?: boolean;
  /** Number of affected requests, by default 1. The app tries most requests up to three times. */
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

  /** Adds a fault. Returns a function that removes it and continues the requests that it delays. */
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

  /** Waits for the delay of the fault that affects this request, then returns the fault. */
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
