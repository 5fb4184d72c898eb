import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  booleanAttribute,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { IconComponent } from './icon';

/** Image whose space is reserved while it loads; replaced by an icon if it is missing. */
@Component({
  selector: 'app-picture',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.aspect-ratio]': 'ratio()' },
  template: `
    @if (state() === 'missing') {
      <app-icon [src]="fallback()" />
    } @else {
      <img
        [src]="src()"
        [alt]="alt()"
        [loading]="urgent() ? 'eager' : 'lazy'"
        [attr.fetchpriority]="urgent() ? 'high' : null"
        [class.shown]="state() === 'shown'"
        decoding="async"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      position: relative;
      place-items: center;
      overflow: hidden;
      border-radius: var(--corner);
      background: var(--soft);
      color: var(--text-soft);
    }

    img {
      position: absolute;
      width: 100%;
      height: 100%;
      object-fit: var(--picture-fit, cover);
      opacity: 0;
      transition: opacity var(--calm);
    }

    .shown {
      opacity: 1;
    }

    app-icon {
      align-self: stretch;
      width: 32%;
      max-width: 56px;
      height: auto;
      opacity: 0.5;
    }
  `,
})
export class PictureComponent {
  readonly src = input.required<string | null | undefined>();
  /** Alternative text; empty if the text beside the image says the same. */
  readonly alt = input('');
  /** Width and height, such as '16 / 9'. */
  readonly ratio = input<string | number>('4 / 3');
  /** True for an image that is visible when the page opens, so that the browser loads it first. */
  readonly urgent = input(false, { transform: booleanAttribute });
  readonly fallback = input('assets/icons/dish.svg');

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // A listener in the template would check the whole surrounding list for changes whenever an image has loaded.
    host.addEventListener('load', () => this.state.set('shown'), { capture: true });
    host.addEventListener('error', () => this.state.set('missing'), { capture: true });
  }

  protected readonly state = linkedSignal<'loading' | 'shown' | 'missing'>(() => (this.src() ? 'loading' : 'missing'));
}
