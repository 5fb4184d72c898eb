import type { Customer } from '../../src/core/records/customer';
import type { Call } from '../call';
import { freshState } from '../state';
import { Channels } from './channels';
import { Faults } from './faults';
import { Line } from './slow-network';

export interface Asked {
  /** Name of the operation or file, or `type` of the channel message. */
  name: string;
  path: string;
  body?: unknown;
}

const firstGroup = 'pondic';

/** A running back end: its data, its clock, and the faults and delays that tests set. */
export class World {
  state = freshState();
  /** Group that the app shows on localhost. */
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

  /** Sets the clock, which continues from `time`. */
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

  /** Returns the argument for a handler. */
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
