import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from './icon';

export interface MenuListEntry {
  /** Translation key without the `keyPrefix` of the list. */
  text: string;
  /** File name in `assets/icons/`, without the extension. */
  icon: string;
  open: () => unknown;
}

/** List of buttons, each with an icon and an arrow. */
@Component({
  selector: 'app-menu-list',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ul>
      @for (entry of entries(); track entry.text) {
        <li>
          <button type="button" (click)="entry.open()">
            <app-icon src="assets/icons/{{ entry.icon }}.svg" />
            <span>{{ keyPrefix() + '.' + entry.text | translate }}</span>
            <app-icon src="assets/icons/chevron-right.svg" />
          </button>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      border-radius: var(--corner);
      background: var(--surface);
      box-shadow: var(--shadow);
      list-style: none;
    }

    li + li {
      border-top: 1px solid var(--line);
    }

    button {
      display: flex;
      gap: var(--space-4);
      align-items: center;
      width: 100%;
      min-height: 60px;
      padding: 0 var(--space-4);
      border: 0;
      background: none;
      text-align: start;
      cursor: pointer;
    }

    span {
      flex: 1;
      font-weight: 600;
    }

    app-icon {
      color: var(--accent-text);
      font-size: 24px;

      &:last-child {
        color: var(--text-soft);
        font-size: 18px;
      }
    }
  `,
})
export class MenuListComponent {
  /** Common beginning of the entries' translation keys. */
  readonly keyPrefix = input.required<string>();
  readonly entries = input.required<readonly MenuListEntry[]>();
}
