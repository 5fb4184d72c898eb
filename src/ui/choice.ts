import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from './icon';

/** Row of a list to choose from, with a name, details and an arrow. */
@Component({
  selector: 'button[appChoice]',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { type: 'button' },
  template: `
    <ng-content select="[slot=start]" />
    <span>
      <b>{{ name() }}</b>
      <ng-content />
    </span>
    @if (aside(); as text) {
      <small>{{ text }}</small>
    }
    <app-icon src="assets/icons/chevron-right.svg" />
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      width: 100%;
      min-height: 65px;
      padding: var(--space-2) 0;
      border: 0;
      border-top: 1px solid var(--line);
      background: none;
      color: var(--text-soft);
      font-size: var(--type-xs);
      text-align: start;
      cursor: pointer;

      &:first-of-type {
        border-top: 0;
      }

      &:disabled {
        opacity: 0.5;
        cursor: default;
      }
    }

    span {
      flex: 1;
    }

    b {
      display: block;
      color: var(--text);
      font-size: var(--type-s);
      font-weight: 600;

      &:empty {
        display: none;
      }
    }

    small {
      color: var(--accent-text);
      font-size: inherit;
      white-space: nowrap;
    }

    app-icon {
      flex: none;
      font-size: 20px;
    }
  `,
})
export class ChoiceComponent {
  readonly name = input<string | null>();
  /** Short text at the end of the row, such as a distance. */
  readonly aside = input<string | null>();
}
