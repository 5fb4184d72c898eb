import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { categoryPicture } from '../core/pictures';
import type { Category } from '../core/records/catalog';
import type { CatalogContext } from '../products/catalog-context';
import { BadgeListComponent } from '../products/row/badge-list';
import { categoryBadges } from '../products/row/badges';
import { DescriptionComponent } from '../products/row/description';

/** Heading of a category, with a small image on phones. */
@Component({
  selector: 'app-category-item',
  imports: [BadgeListComponent, DescriptionComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.unavailable]': '!category().availableTotal',
    '[class.pictured]': 'picture()',
    '[class.overflowing]': '!brief() && context().store?.design_settings?.overFlowImageDesign',
  },
  template: `
    @let item = category();
    <h2 tabindex="-1">{{ item.name }}</h2>
    @if (badges().length) {
      <app-badges [badges]="badges()" />
    }
    @if (item.description) {
      <app-description [description]="item.description" [lines]="brief() ? 2 : 3" />
    }
    @for (promotion of item.promotions; track $index) {
      <p>{{ promotion.description }}</p>
    }
    @if (picture(); as src) {
      <img [src]="src" alt="" loading="lazy" />
    }
  `,
  styleUrl: './category-item.scss',
})
export class CategoryItemComponent {
  readonly category = input.required<Category>();
  readonly context = input.required<CatalogContext>();
  readonly narrow = input(false, { transform: booleanAttribute });

  /** Shortens the heading: less description, no image, fewer badges. Set unless the products are shown in rows. */
  readonly brief = input(false, { transform: booleanAttribute });

  protected readonly badges = computed(() => {
    const { availableTotal, avpc } = this.category();
    return this.brief() && availableTotal && !avpc ? [] : categoryBadges(this.category(), this.context());
  });

  protected readonly picture = computed(
    () => this.narrow() && !this.brief() && categoryPicture(this.context().store, this.category(), 'mobileCategory'),
  );
}
