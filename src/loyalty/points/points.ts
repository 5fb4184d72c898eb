import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { injectState } from '../../core/store/state';
import { PageComponent } from '../../frame/page';
import { CustomerLists } from '../../realtime/customer-lists';
import { LoaderComponent } from '../../ui/loader';
import { RewardsComponent } from './rewards';

/** The customer's points, and what they are good for. */
@Component({
  selector: 'app-points',
  imports: [LoaderComponent, PageComponent, RewardsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page title="pages.points" screen="points" [back]="back()">
      @if (loading() || state.visitor() === 'unknown') {
        <app-loader />
      } @else {
        <app-rewards />
      }
    </app-page>
  `,
  styles: `
    app-page {
      --page-width: var(--pointsPageMaxWidth);
    }
  `,
})
export class PointsPage {
  protected readonly state = injectState();
  private readonly lists = inject(CustomerLists);
  protected readonly loading = signal(true);
  protected readonly back = computed(() =>
    this.state.group()?.only_loyalty_app ? '/loyaltySystem/loyalty-more' : undefined,
  );

  constructor() {
    this.state.watch(({ auth }) => auth.user?.customer_id).subscribe(customer => void this.load(customer));
  }

  /** Where they can't be had, what was there before is shown. */
  private async load(customer?: string) {
    this.loading.set(!!customer);
    if (customer) await this.lists.loadPoints();
    this.loading.set(false);
  }
}
