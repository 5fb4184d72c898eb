import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { settings } from '../core/settings';

/**
 * Icon of a category or hyper category. `ion-icon` keeps the colours of the store's own icons, but shows only SVG files.
 */
@Component({
  selector: 'app-category-icon',
  imports: [IonIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isBitmap()) {
      <img [src]="src()" alt="" />
    } @else {
      <ion-icon [src]="src()" aria-hidden="true" />
    }
  `,
  styles: `
    :host,
    ion-icon {
      display: block;
      flex: none;
      font-size: inherit;
    }

    img {
      display: block;
      width: 1em;
      height: 1em;
      object-fit: contain;
    }
  `,
})
export class CategoryIconComponent {
  readonly file = input.required<string | undefined>();
  readonly ofHyperCategory = input(false, { transform: booleanAttribute });

  protected readonly isBitmap = computed(() => /\.(png|jpe?g|webp|gif|avif)$/i.test(this.file() ?? ''));
  protected readonly src = computed(() => {
    const folder = this.ofHyperCategory() ? 'hyperCategoriesIcons' : 'categoriesIcons';
    return this.file() ? `${settings().staticDataBaseUrl}/${folder}/${this.file()}` : 'assets/icons/dish.svg';
  });
}
