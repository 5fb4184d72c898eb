import { Pipe, type PipeTransform } from '@angular/core';
import type { Amount } from '../../core/records/scalars';

/** Returns the translation key of the word after a number of points: singular or plural. */
@Pipe({ name: 'pointsWord' })
export class PointsWordPipe implements PipeTransform {
  transform(points: Amount | null | undefined, several = 'points-translation'): string {
    return Number(points) === 1 ? 'point-translation' : several;
  }
}
