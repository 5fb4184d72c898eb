import { ChangeDetectionStrategy, Component, Signal, input, linkedSignal, signal } from '@angular/core';

interface Drawing {
  /** Icon as CSS value. */
  value: string;
  isLoaded: boolean;
}

/** Drawings of all icons that were requested, by URL. */
const drawings = new Map<string, Signal<Drawing>>();

/**
 * Returns the drawing of an icon. If it fails to load, requests it again for some minutes, under another URL: browsers
 * never repeat a failed request for an image in CSS.
 */
function drawingOf(src: string): Signal<Drawing> {
  const knownDrawing = drawings.get(src);
  if (knownDrawing) return knownDrawing;
  const drawing = signal<Drawing>({ value: `url(${src})`, isLoaded: false });
  drawings.set(src, drawing);
  const load = (url: string, tries: number) => {
    const image = new Image();
    // Requests the icon like CSS does, so that the browser loads it only once.
    image.crossOrigin = 'anonymous';
    image.onload = () => drawing.set({ value: `url(${url})`, isLoaded: true });
    image.onerror = () => tries < 8 && setTimeout(load, 2 ** tries * 1000, `${src}?${tries}`, tries + 1);
    image.src = url;
  };
  load(src, 1);
  return drawing;
}

/** Icon in the colour and size of the surrounding text. */
@Component({
  selector: 'app-icon',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[attr.role]': "label() ? 'img' : null",
    '[attr.aria-label]': 'label()',
    '[attr.aria-hidden]': '!label()',
    '[style.--drawing]': 'drawing()',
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

  /** CSS value of the visible icon. When `src` changes, the former icon stays visible until the new one has loaded. */
  protected readonly drawing = linkedSignal<Drawing, string>({
    source: () => drawingOf(this.src())(),
    computation: ({ value, isLoaded }, previous) => (previous && !isLoaded ? previous.value : value),
  });
}
