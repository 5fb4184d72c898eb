import { Pipe, PipeTransform } from '@angular/core';
import type { Numeric } from '../core/records/scalars';

/** An amount with two decimals, rounded to one first if so wanted. */
@Pipe({ name: 'twoDecimalsRound' })
export class TwoDecimalsRoundPipe implements PipeTransform {
  transform(value: Numeric, toOneFirst = false): string {
    const number = parseFloat(`${value}`);
    return (toOneFirst ? Number(number.toFixed(1)) : number).toFixed(2);
  }
}
