import { Pipe, type PipeTransform } from '@angular/core';
import type { Amount } from '../../core/records/scalars';

/** The key of what stands after a number of points: one point, several points. */
@Pipe({ name: 'pointsWord' })
export class PointsWordPipe implements PipeTransform {
  transform(points: Amount | null | undefined, several = 'points-translation'): string {
    return Number(points) === 1 ? 'point-translation' : several;
  }
}
