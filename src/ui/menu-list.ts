import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from './icon';

export interface MenuListEntry {
  /** Its words, as a key in the section of the list. */
  text: string;
  /** Name of one of our drawings. */
  icon: string;
  open: () => unknown;
}

/** What else there is, one line for each. */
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
            <span>{{ texts() + '.' + entry.text | translate }}</span>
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
  /** Section of the dictionaries. */
  readonly texts = input.required<string>();
  readonly entries = input.required<readonly MenuListEntry[]>();
}
