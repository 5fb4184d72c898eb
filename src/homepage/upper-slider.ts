import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { SwiperOptions } from 'swiper/types';
import { offerPicture } from '../core/pictures';
import type { HomeUpperSliderImage } from '../core/records/group';
import { SetOpenProductDetailsModalAppComponent } from '../core/store/product-view';
import { injectState } from '../core/store/state';
import { messagePageUrl } from '../ordering/info-messages/message-page';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { openExternalUrl } from '../platform/browser';
import { SlidesComponent } from '../ui/slides';
import type { SliderSize } from './layout';

const sliderOptions: Record<SliderSize, SwiperOptions> = {
  wide: {
    slidesPerView: 'auto',
    centerInsufficientSlides: true,
    spaceBetween: 10,
    slideToClickedSlide: true,
    freeMode: { enabled: true, momentumBounce: false },
    mousewheel: true,
    autoplay: { delay: 3000 },
    pagination: true,
  },
  medium: { slidesPerView: 'auto', centeredSlides: true, spaceBetween: 50, autoplay: { delay: 2800 } },
  narrow: { spaceBetween: 3, slideToClickedSlide: true, autoplay: { delay: 2800 }, pagination: true },
};

/** Slider with offers. Each opens a product, a page of the app or an external page. */
@Component({
  selector: 'app-homepage-upper-slider',
  imports: [SlidesComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'size()' },
  template: `
    <app-slides [items]="offers()" [options]="options()">
      <ng-template let-offer let-index="index">
        <button
          type="button"
          [attr.aria-label]="'homepage.offer' | translate: { number: index + 1 }"
          [disabled]="!actionOf(offer)"
          (click)="actionOf(offer)?.()"
        >
          <img alt="" loading="lazy" [src]="picture(offer)" />
        </button>
      </ng-template>
    </app-slides>
  `,
  styles: `
    app-slides {
      height: 100%;
    }

    button {
      display: block;
      width: 382px;
      max-width: calc(100vw - 2 * var(--space-4));
      height: 215px;
      padding: 0;
      overflow: hidden;
      border: 0;
      border-radius: 10px;
      background: var(--soft);
      cursor: pointer;

      &:disabled {
        cursor: default;
      }

      &:focus-visible {
        outline-offset: -4px;
      }
    }

    :host(.wide) button {
      margin-left: 30px;
    }

    :host(.narrow) button {
      width: 100%;
      max-width: none;
      border-radius: 0;
    }

    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class HomepageUpperSliderComponent {
  readonly offers = input.required<HomeUpperSliderImage[]>();
  readonly size = input.required<SliderSize>();

  protected readonly options = computed(() => sliderOptions[this.size()]);

  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly stores = this.state.select(({ stores }) => stores.stores ?? []);

  protected picture(offer: HomeUpperSliderImage) {
    return offerPicture(this.state.group(), offer);
  }

  /** Returns the function that opens the offer, or undefined if the offer lacks its target. */
  protected actionOf({ type, storesProducts, url, navigationPage }: HomeUpperSliderImage): (() => unknown) | undefined {
    if (type === 'external' && url) return () => openExternalUrl(url);
    if (type === 'internal') {
      const page = messagePageUrl({ navigationPage }, this.state.group(), this.state.currentStore());
      return page ? () => this.router.navigateByUrl(page, { replaceUrl: true }) : undefined;
    }
    const isOffered = storesProducts && this.stores().some(({ store_id }) => storesProducts[store_id]);
    return type === 'products' && isOffered ? () => this.openProduct(storesProducts) : undefined;
  }

  private async openProduct(products: Partial<Record<string, string>>) {
    const { store_id: currentStoreId = '' } = this.state.currentStore() ?? {};
    const isStoreDecided = this.stores().length === 1 || (products[currentStoreId] && this.state.orderType());
    const store_id = isStoreDecided ? currentStoreId : await this.chooseStore(products);
    const product_id = store_id && products[store_id];
    if (product_id) this.state.dispatch(new SetOpenProductDetailsModalAppComponent(product_id));
  }

  /** Opens the list of stores, which stays open if the customer doesn't confirm the change of store. */
  private chooseStore(products: Partial<Record<string, string>>) {
    const keyPrefix = 'catalog.previous-order.previous-order-modal';
    return this.storeSwitch.choose({
      storesForSelection: this.stores().map(store => ({ ...store, hasTheOffer: !!products[store.store_id] })),
      accept: store_id => this.storeSwitch.change(store_id, { keyPrefix, clearsAddress: true }),
    });
  }
}
