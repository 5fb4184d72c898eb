import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { appIcon } from '../core/pictures';
import { injectState } from '../core/store/state';

/** The group's app icon, as wide as its container. */
@Component({
  selector: 'app-brand-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (src(); as src) {
      <img
        [src]="src"
        alt=""
        [class.flattened]="group()?.flattenedIcon"
        [style.background]="group()?.flattenedIcon && (group()?.flattenedIconBackground || 'white')"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      aspect-ratio: 1;
    }

    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }

    .flattened {
      border-radius: 20%;
    }
  `,
})
export class BrandIconComponent {
  protected readonly group = injectState().group;
  protected readonly src = computed(() => appIcon(this.group()));
}
