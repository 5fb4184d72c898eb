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

/** Plays a Lottie animation. The player is loaded on first use; until then, `ratio` reserves the space. */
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
  /** Name of the animation's JSON file in `animations/`, without the extension. */
  readonly name = input.required<string>();
  /** Maximum width in pixels. */
  readonly width = input(200);
  /** Width divided by height. */
  readonly ratio = input(1);
  readonly speed = input(1);
  readonly loop = input(true);

  /**
   * Emits whenever the animation reaches its end. Also emits if the animation can't be played, because a popup may wait
   * for the end.
   */
  readonly played = output();

  constructor() {
    const container: HTMLElement = inject(ElementRef).nativeElement;

    afterRenderEffect(onCleanup => {
      const url = `${settings().staticDataBaseUrl}/animations/${this.name()}.json`;
      const loop = this.loop();
      const speed = this.speed();
      const abortController = new AbortController();
      onCleanup(() => abortController.abort());
      const emitPlayed = () => {
        if (!abortController.signal.aborted) this.played.emit();
      };

      const play = async () => {
        const [{ default: player }, animationData] = await Promise.all([
          import('lottie-web/build/player/lottie_light'),
          request<{ layers?: unknown }>('GET', url, { signal: abortController.signal }),
        ]);
        if (abortController.signal.aborted) return;
        // For a malformed file, the player would throw an error that `play().catch` doesn't catch.
        if (!Array.isArray(animationData?.layers)) return emitPlayed();
        const prefersReducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches;
        const animation = player.loadAnimation({ container, animationData, loop, autoplay: !prefersReducedMotion });
        abortController.signal.addEventListener('abort', () => animation.destroy());
        animation.setSpeed(speed);
        // Disables interpolated frames, which would only drain the battery.
        animation.setSubframe(false);
        for (const event of ['complete', 'loopComplete'] as const) animation.addEventListener(event, emitPlayed);
        if (!prefersReducedMotion) return;
        animation.addEventListener('DOMLoaded', () => {
          // With reduced motion, shows a single frame for as long as the animation would last.
          animation.goToAndStop(animation.totalFrames / 2, true);
          setTimeout(emitPlayed, (animation.getDuration() / speed) * 1000);
        });
      };
      play().catch(emitPlayed);
    });
  }
}
