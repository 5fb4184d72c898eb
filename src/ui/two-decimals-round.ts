import { Pipe, PipeTransform } from '@angular/core';
import type { Numeric } from '../core/records/scalars';
import { toTenths } from './to-tenths';

/** An amount with two decimals, rounded to one first if so wanted. */
@Pipe({ name: 'twoDecimalsRound' })
export class TwoDecimalsRoundPipe implements PipeTransform {
  transform(value: Numeric, toOneFirst = false): string {
    const number = parseFloat(`${value}`);
    return toOneFirst ? toTenths(number) : number.toFixed(2);
  }
}
