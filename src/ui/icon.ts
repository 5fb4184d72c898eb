import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One of our drawings, in the colour and the size of the words around it. */
@Component({
  selector: 'app-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[attr.role]': "label() ? 'img' : null",
    '[attr.aria-label]': 'label()',
    '[attr.aria-hidden]': '!label()',
    '[style.mask-image]': "'url(' + src() + ')'",
  },
  template: '',
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 1em;
      height: 1em;
      background: currentColor;
      mask: center / contain no-repeat;
    }

    @media (forced-colors: active) {
      :host {
        background: CanvasText;
      }
    }
  `,
})
export class IconComponent {
  readonly src = input.required<string>();
  /** What it says where no words do. */
  readonly label = input<string>();
}
