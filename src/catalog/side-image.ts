import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { injectState } from '../core/store/state';
import { CatalogNav } from './nav';

/** A picture of the category on show slides in below the menu, where that leaves room. */
@Component({
  selector: 'app-side-image',
  changeDetection: ChangeDetectionStrategy.OnPush,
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

    @container (height < 200px) {
      img {
        display: none;
      }
    }

    @keyframes slide {
      from {
        opacity: 0;
        translate: -40px 0;
      }
    }
  `,
})
export class SideImageComponent {
  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly rootDir = this.state.select(({ groupApp }) => groupApp.rootDir);

  /** One at most; as a list, so that another picture comes in anew. */
  protected readonly pictures = computed(() => {
    const category = this.nav.categories()?.find(({ category_id }) => category_id === this.nav.current());
    const image = category?.catalogCategoryAnimationImages?.find(({ position }) => position === 'browserLeft');
    const store_id = this.state.currentStore()?.store_id;
    if (!image || !store_id) return [];
    return [`${this.rootDir() ?? ''}${store_id}/categories/catalogCategoryAnimationImages/${image.fileName}`];
  });
}
