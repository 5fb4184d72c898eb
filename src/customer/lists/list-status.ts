import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { injectState } from '../../core/store/state';
import { EmptyComponent } from '../../ui/empty';
import { LoaderComponent } from '../../ui/loader';
import { Session } from '../session/session';
import type { ListLoader } from './list-loader';

/**
 * Shows that a list is loading, or an error with a button to retry. The error also appears if the customer's record
 * could not be loaded.
 */
@Component({
  selector: 'app-list-status',
  imports: [EmptyComponent, LoaderComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isUnidentified() || (list()?.failed() && !list()?.loading())) {
      <app-empty
        icon="assets/icons/wifi.svg"
        text="errorMessages.problem_reaching_server"
        button="refresh"
        (pressed)="retry()"
      />
    } @else {
      <app-loader />
    }
  `,
})
export class ListStatusComponent {
  readonly list = input<ListLoader>();

  private readonly session = inject(Session);
  private readonly visitor = injectState().visitor;
  protected readonly isUnidentified = computed(() => this.visitor() === 'unidentified');

  protected retry() {
    if (this.isUnidentified()) void this.session.retryVisitor();
    else void this.list()?.load();
  }
}
