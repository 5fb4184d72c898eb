import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { EmptyComponent } from '../ui/empty';
import { LoaderComponent } from '../ui/loader';
import type { ListLoad } from './list-load';

/** Stands where a list is still to come, or can't be had for now. */
@Component({
  selector: 'app-list-wait',
  imports: [EmptyComponent, LoaderComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (list().failed() && !list().loading()) {
      <app-empty
        icon="assets/icons/wifi.svg"
        text="errorMessages.problem_reaching_server"
        button="refresh"
        (pressed)="list().load()"
      />
    } @else {
      <app-loader />
    }
  `,
})
export class ListWaitComponent {
  readonly list = input.required<ListLoad>();
}
