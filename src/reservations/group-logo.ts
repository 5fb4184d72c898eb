import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { groupLogo } from '../core/pictures';
import { injectState } from '../core/store/state';

@Component({
  selector: 'app-group-logo',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (logo(); as src) {
      <img [src]="src" [alt]="group()?.group" />
    } @else {
      <strong>{{ group()?.app_name }}</strong>
    }
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      height: var(--logo-height, 200px);
      margin-bottom: var(--space-4);
    }

    img {
      max-width: 100%;
      height: var(--logo-height, 200px);
      object-fit: contain;
    }

    strong {
      font-size: var(--type-xl);
    }
  `,
})
export class GroupLogoComponent {
  protected readonly group = injectState().group;
  protected readonly logo = computed(() => groupLogo(this.group()));
}
