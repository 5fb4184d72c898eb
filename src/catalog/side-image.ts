import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { categoryPicture } from '../core/pictures';
import { injectState } from '../core/store/state';
import { CatalogNav } from './nav';

/** Image of the current category below the menu or an empty cart, if there is space. */
@Component({
  selector: 'app-side-image',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.right]': "position() === 'browserRight'" },
  template: `
    @for (src of pictures(); track src) {
      <img [src]="src" alt="" />
    }
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      align-items: end;
      min-height: 0;
      container-type: size;
    }

    img {
      max-width: min(240px, 100%);
      max-height: 100%;
      animation: slide var(--calm) 0.35s ease-out both;
    }

    :host(.right) {
      --from: 40px;
      justify-items: end;
    }

    @container (height < 200px) {
      img {
        display: none;
      }
    }

    @keyframes slide {
      from {
        opacity: 0;
        translate: var(--from, -40px) 0;
      }
    }
  `,
})
export class SideImageComponent {
  readonly position = input<'browserLeft' | 'browserRight'>('browserLeft');

  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);

  /** URL of the image, if any. In an array, because `@for` then creates a new element, so that each image slides in. */
  protected readonly pictures = computed(() => {
    const category = this.nav.categories()?.find(({ category_id }) => category_id === this.nav.currentCategoryId());
    const picture = categoryPicture(this.state.currentStore(), category, this.position());
    return picture ? [picture] : [];
  });
}
