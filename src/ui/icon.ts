import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One of our drawings, in the colour and the size of the words around it. */
@Component({
  selector: 'app-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[attr.role]': "label() ? 'img' : null",
    '[attr.aria-label]': 'label()',
    '[attr.aria-hidden]': '!label()',
    '[style.--drawing]': "'url(' + src() + ')'",
  },
  template: '',
  styles: `
    :host {
      display: inline-block;
      flex: none;
      box-sizing: content-box;
      width: 1em;
      height: 1em;
    }

    /* Its user may give the icon itself a ground. */
    :host::before {
      display: block;
      height: 100%;
      background: currentColor;
      mask: var(--drawing) center / contain no-repeat;
      content: '';
    }

    @media (forced-colors: active) {
      :host::before {
        background: var(--chosen-ink, CanvasText);
      }
    }
  `,
})
export class IconComponent {
  readonly src = input.required<string>();
  /** What it says where no words do. */
  readonly label = input<string>();
}
