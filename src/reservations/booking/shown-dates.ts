import { Injectable, signal } from '@angular/core';

/** Which appointments the customer looks at. The tabs around the page keep it while another one shows. */
@Injectable()
export class ShownDates {
  readonly finished = signal(false);
}
