import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  output,
} from '@angular/core';
import { request } from '../core/data/request';
import { settings } from '../core/settings';

/** Plays a Lottie animation. The player is loaded with the first one; `ratio` reserves the space until then. */
@Component({
  selector: 'app-animation',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { 'aria-hidden': 'true', '[style.max-width.px]': 'width()', '[style.aspect-ratio]': 'ratio()' },
  template: '',
  styles: `
    :host {
      display: block;
      width: 100%;
      margin-inline: auto;
    }
  `,
})
export class AnimationComponent {
  /** Name of its JSON file in `animations/`, without the extension. */
  readonly name = input.required<string>();
  /** Maximum width in pixels. */
  readonly width = input(200);
  /** Width divided by height. */
  readonly ratio = input(1);
  readonly speed = input(1);
  readonly loop = input(true);

  /** Emits at the end of each round, also if the animation can't be played, since a screen may wait for it. */
  readonly played = output();

  constructor() {
    const container: HTMLElement = inject(ElementRef).nativeElement;

    afterRenderEffect(onCleanup => {
      const file = `${settings().staticDataBaseUrl}/animations/${this.name()}.json`;
      const loop = this.loop();
      const speed = this.speed();
      const abortController = new AbortController();
      onCleanup(() => abortController.abort());
      const end = () => {
        if (!abortController.signal.aborted) this.played.emit();
      };

      const play = async () => {
        const [{ default: player }, animationData] = await Promise.all([
          import('lottie-web/build/player/lottie_light'),
          request<{ layers?: unknown }>('GET', file, { signal: abortController.signal }),
        ]);
        if (abortController.signal.aborted) return;
        // With a malformed file, the player throws where no `catch` applies.
        if (!Array.isArray(animationData?.layers)) return end();
        const reducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches;
        const animation = player.loadAnimation({ container, animationData, loop, autoplay: !reducedMotion });
        abortController.signal.addEventListener('abort', () => animation.destroy());
        animation.setSpeed(speed);
        // Shows each frame once: frames interpolated between them would only drain the battery.
        animation.setSubframe(false);
        for (const event of ['complete', 'loopComplete'] as const) animation.addEventListener(event, end);
        if (!reducedMotion) return;
        animation.addEventListener('DOMLoaded', () => {
          // Shows a single frame, for as long as the animation would last.
          animation.goToAndStop(animation.totalFrames / 2, true);
          setTimeout(end, (animation.getDuration() / speed) * 1000);
        });
      };
      play().catch(end);
    });
  }
}
