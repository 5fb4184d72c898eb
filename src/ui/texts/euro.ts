import { Pipe, type PipeTransform } from '@angular/core';
import { euro } from '../../core/euro';

@Pipe({ name: 'euro' })
export class EuroPipe implements PipeTransform {
  readonly transform = euro;
}
