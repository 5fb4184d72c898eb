import { setTimeout as sleep } from 'node:timers/promises';

/** Fault that affects the next request for an operation or a file, or the next WebSocket message of a type. */
export interface Fault {
  /** HTTP status to return, or 'connection' to close the connection. The request is not processed. */
  fail?: number | 'connection';
  /** Milliseconds before the request is processed; `Infinity` waits until the fault is removed. */
  delay?: number;
  /** `comment_id` of an error to return. The request is not processed. */
  refuse?: string;
  /** Body to return instead of the real one; an empty string for an empty body. */
  response?: unknown;
  /** Fields to add to the real response. */
  addedFields?: object;
  /** Sends only the first part of the real response. */
  truncate?: boolean;
  /**
   * Processes the request, but sends no response. True closes the connection; 'silently' keeps it open until the app
   * gives up.
   */
  loseResponse?: boolean | 'silently';
  /** Lets browsers cache the response for a year. */
  immutable?: boolean;
  /** Number of affected requests, by default 1. The app tries most requests up to three times. */
  times?: number;
}

interface PendingFault {
  name: string;
  fault: Fault;
  remainingTimes: number;
  removed: Promise<void>;
  remove: () => void;
}

export class Faults {
  private pendingFaults: PendingFault[] = [];

  /** Adds a fault. Returns a function that removes the fault and continues delayed requests. */
  add(name: string, fault: Fault): () => void {
    let resolveRemoved!: () => void;
    const removed = new Promise<void>(done => (resolveRemoved = done));
    const remove = () => {
      this.pendingFaults = this.pendingFaults.filter(other => other !== pendingFault);
      resolveRemoved();
    };
    const pendingFault: PendingFault = { name, fault, remainingTimes: fault.times ?? 1, removed, remove };
    this.pendingFaults.push(pendingFault);
    return remove;
  }

  /** Returns the fault for a request, after the fault's `delay`. Returns an empty object if there is no fault. */
  async take(path: string): Promise<Fault> {
    const pendingFault = this.pendingFaults.find(
      ({ name, remainingTimes }) => remainingTimes > 0 && `/${path}`.endsWith(`/${name}`),
    );
    if (!pendingFault) return {};
    pendingFault.remainingTimes--;
    const { delay = 0 } = pendingFault.fault;
    const timers = delay === Infinity ? [] : [sleep(delay)];
    if (delay) await Promise.race([pendingFault.removed, ...timers]);
    return pendingFault.fault;
  }

  clear() {
    [...this.pendingFaults].forEach(({ remove }) => remove());
  }
}
