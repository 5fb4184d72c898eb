import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../../ui/icon';

/** Rank of a customer; the first three have medals. */
@Component({
  selector: 'app-rank',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (rank() <= 3) {
      <app-icon src="assets/icons/medal.svg" [class]="'medal-' + rank()" />
    }
    <b [class.on]="rank() <= 3">{{ rank() }}</b>
  `,
  styles: `
    :host {
      display: grid;
      flex: none;
      place-items: center;
      min-width: 1em;
    }

    app-icon,
    b {
      grid-area: 1 / 1;
    }

    b {
      font-size: max(var(--type-s), 0.5em);
    }

    /* Places the number inside the medal. */
    .on {
      margin-top: 0.5em;
      font-size: 0.25em;
      line-height: 1;
    }

    .medal-1 {
      color: color-mix(in srgb, #d99a00 85%, var(--text));
    }

    .medal-2 {
      color: color-mix(in srgb, #8a949e 85%, var(--text));
    }

    .medal-3 {
      color: color-mix(in srgb, #b8683a 85%, var(--text));
    }
  `,
})
export class RankComponent {
  readonly rank = input.required<number>();
}
