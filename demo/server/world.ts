import type { Customer } from '../../src/core/records/customer';
import type { Call } from '../call';
import { freshState } from '../state';
import { Channels } from './channels';
import { Faults } from './faults';
import { Line } from './slow-network';

export interface Asked {
  /** The operation, the file or the type of the channel message. */
  name: string;
  path: string;
  body?: unknown;
}

const firstGroup = 'pondic';

/** One running back end: what it remembers, its clock, and what tests do to it. */
export class World {
  state = freshState();
  /** The group that localhost shows. */
  group = firstGroup;
  requests: Asked[] = [];
  readonly faults = new Faults();
  readonly line = new Line();
  readonly channels = new Channels(this);
  private shift = 0;

  constructor(
    private readonly clock: () => number,
    private readonly log: Call['log'],
  ) {}

  now = () => this.clock() + this.shift;

  /** The clock runs on from this moment. */
  goTo(time: number) {
    this.shift = time - this.clock();
  }

  reset() {
    this.channels.hold(false);
    this.channels.drop();
    this.faults.clear();
    this.line.slow();
    this.state = freshState();
    this.group = firstGroup;
    this.requests = [];
    this.shift = 0;
  }

  note(asked: Asked) {
    this.requests.push(asked);
    if (this.requests.length > 5000) this.requests.shift();
  }

  /** All that a handler gets. */
  call(body: unknown, customer?: Customer): Call<never> {
    const { state, log, channels } = this;
    return {
      body: body as never,
      customer,
      state,
      now: this.now(),
      log,
      tell: (to, event) => channels.tell(to, event),
    };
  }
}
