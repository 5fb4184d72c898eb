import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { listPicture } from '../core/pictures';
import type { Product } from '../core/records/product';
import type { CatalogContext } from '../products/catalog-context';
import { ProductOpener } from '../products/product-opener';
import { BadgeListComponent } from '../products/row/badge-list';
import { pictureBadges } from '../products/row/badges';
import { PictureComponent } from '../ui/picture';

/** Shows only the image of a product, or only its name if there is no image. Marks unavailable products. */
@Component({
  selector: 'app-picture-slide',
  imports: [BadgeListComponent, PictureComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h3>
      <button type="button" (click)="openProduct()">
        @if (picture(); as src) {
          <app-picture ratio="16 / 9" [src]="src" [alt]="product().name ?? ''" />
        } @else {
          {{ product().name }}
        }
        @if (badges().length) {
          <app-badges [badges]="badges()" />
        }
      </button>
    </h3>
  `,
  styles: `
    :host {
      display: block;
    }

    button {
      display: grid;
      position: relative;
      place-items: center;
      width: 100%;
      padding: 0;
      border: 0;
      border-radius: var(--corner);
      background: var(--soft);
      aspect-ratio: 16 / 9;
      cursor: pointer;
    }

    app-picture {
      width: 100%;
    }

    app-badges {
      position: absolute;
      top: 0;
      left: 0;
      padding: 3px;
    }
  `,
})
export class PictureSlideComponent {
  readonly product = input.required<Product>();
  readonly context = input.required<CatalogContext>();

  protected readonly picture = computed(() => listPicture(this.product().image, '16x9', this.context()));
  protected readonly badges = computed(() => pictureBadges(this.product(), this.context()));
  private readonly opener = inject(ProductOpener);

  protected openProduct() {
    void this.opener.open(this.product());
  }
}
