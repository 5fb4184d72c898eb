import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { settings } from '../core/settings';

/** The icon of a category, or of a group of them: a drawing of the store's own, whose colours the kit's control keeps. */
@Component({
  selector: 'app-category-icon',
  imports: [IonIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<ion-icon [src]="src()" aria-hidden="true" />`,
  styles: `
    :host,
    ion-icon {
      display: block;
      flex: none;
      font-size: inherit;
    }
  `,
})
export class CategoryIconComponent {
  readonly file = input.required<string | undefined>();
  readonly ofGroup = input(false, { transform: booleanAttribute });

  protected readonly src = computed(() => {
    const folder = this.ofGroup() ? 'hyperCategoriesIcons' : 'categoriesIcons';
    return this.file() ? `${settings().staticDataBaseUrl}/${folder}/${this.file()}` : 'assets/icons/dish.svg';
  });
}
