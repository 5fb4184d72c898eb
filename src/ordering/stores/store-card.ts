import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { storePicture } from '../../core/pictures';
import type { Store } from '../../core/records/store';
import { PictureComponent } from '../../ui/picture';

/** Button with a store's picture and name. */
@Component({
  selector: 'button[appStoreCard]',
  imports: [PictureComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { type: 'button' },
  template: `
    <app-picture ratio="16 / 9" fallback="assets/icons/home.svg" [src]="picture()" />
    <span><ng-content /></span>
  `,
  styles: `
    :host {
      display: grid;
      padding: 0;
      overflow: hidden;
      border: 0;
      border-radius: var(--corner);
      background: var(--surface);
      color: #fff;
      cursor: pointer;
    }

    app-picture,
    span {
      grid-area: 1 / 1;
    }

    app-picture {
      place-self: stretch;
      filter: brightness(0.8);
      transition: filter var(--calm);
    }

    span {
      z-index: 1;
      place-self: center;
      padding: var(--space-4);
      font-size: var(--type-l);
      font-weight: 700;
      background: radial-gradient(closest-side, rgb(0 0 0 / 45%), transparent);
      text-shadow: 0 1px 6px rgb(0 0 0 / 70%);
      text-wrap: balance;
    }

    :host(:hover) app-picture {
      filter: brightness(0.5);
    }
  `,
})
export class StoreCardComponent {
  readonly store = input.required<Store>({ alias: 'appStoreCard' });

  protected readonly picture = computed(() => storePicture(this.store()));
}
