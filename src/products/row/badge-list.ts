import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../../ui/icon';
import type { Badge } from './badges';

@Component({
  selector: 'app-badges',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (badge of badges(); track $index) {
      <span [class]="'ion-color ion-color-' + (badge.color ?? 'primary')" [class.icon]="badge.icon">
        @if (badge.icon) {
          <app-icon [src]="badge.icon" [label]="badge.text | translate" />
        } @else {
          {{ badge.prefix }}{{ badge.text | translate }}{{ badge.suffix }}
        }
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 3px;
    }

    span {
      padding: 2px 8px;
      border-radius: var(--round);
      background: color-mix(in srgb, var(--ion-color-base) 14%, var(--page));
      color: color-mix(in srgb, var(--ion-color-base) min(60%, var(--word-tint)), var(--text));
      font-size: 0.75rem;
      font-weight: 600;
      line-height: 1.4;
    }

    .icon {
      padding: 0;
      background: none;
      color: var(--ion-color-base);
      font-size: 16px;
    }

    app-icon {
      display: block;
    }
  `,
})
export class BadgeListComponent {
  readonly badges = input.required<Badge[]>();
}
