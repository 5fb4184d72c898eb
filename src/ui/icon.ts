import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Icon in the colour and size of the surrounding text. */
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

    /* Only the pseudo-element is masked, so that the host can have a background. */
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
  /** Text for screen readers; not needed beside a text that says the same. */
  readonly label = input<string>();
}
