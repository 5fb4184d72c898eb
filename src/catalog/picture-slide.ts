import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { productPicture } from '../core/pictures';
import type { Product } from '../core/records/product';
import type { CatalogContext } from '../products/catalog-context';
import { ProductOpener } from '../products/product-opener';
import { PictureComponent } from '../ui/picture';

/** Shows only the image of a product, or only its name if there is no image. */
@Component({
  selector: 'app-picture-slide',
  imports: [PictureComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h3>
      <button type="button" (click)="openProduct()">
        @if (picture(); as src) {
          <app-picture ratio="16 / 9" [src]="src" [alt]="product().name ?? ''" />
        } @else {
          {{ product().name }}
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
  `,
})
export class PictureSlideComponent {
  readonly product = input.required<Product>();
  readonly context = input.required<CatalogContext>();

  protected readonly picture = computed(() => productPicture(this.product().image, '16x9', this.context()));
  private readonly opener = inject(ProductOpener);

  protected openProduct() {
    void this.opener.open(this.product());
  }
}
