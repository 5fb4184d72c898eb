import type { Customer } from '../../src/core/records/customer';
import type { ApiCall } from '../call';
import { createInitialState } from '../state';
import { Channels } from './channels';
import { Faults } from './faults';
import { SlowNetwork } from './slow-network';

export interface RecordedRequest {
  /** Name of the operation or file, or `type` of the WebSocket message. */
  name: string;
  path: string;
  body?: unknown;
}

const defaultGroup = 'pondic';

/** State of the running back end: its data, its clock, and the faults and delays that tests set. */
export class Backend {
  state = createInitialState();
  /** Group that the app shows on localhost. */
  group = defaultGroup;
  requests: RecordedRequest[] = [];
  readonly faults = new Faults();
  readonly slowNetwork = new SlowNetwork();
  readonly channels = new Channels(this);
  private clockOffset = 0;

  constructor(
    private readonly clock: () => number,
    private readonly log: ApiCall['log'],
  ) {}

  now = () => this.clock() + this.clockOffset;

  /** Sets the clock, which continues from `time`. */
  setTime(time: number) {
    this.clockOffset = time - this.clock();
  }

  reset() {
    this.channels.block(false);
    this.channels.drop();
    this.faults.clear();
    this.slowNetwork.start();
    this.state = createInitialState();
    this.group = defaultGroup;
    this.requests = [];
    this.clockOffset = 0;
  }

  recordRequest(request: RecordedRequest) {
    this.requests.push(request);
    if (this.requests.length > 5000) this.requests.shift();
  }

  /** Returns the argument for the handler of a request. */
  createCall(body: unknown, customer?: Customer): ApiCall<never> {
    const { state, log, channels } = this;
    return {
      body: body as never,
      customer,
      state,
      now: this.now(),
      log,
      sendEvent: (to, event) => channels.sendEvent(to, event),
    };
  }
}
