import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { injectState } from '../core/store/state';
import { AnimationComponent } from './animation';

/** The group's own loading animation, or the default one. */
@Component({
  selector: 'app-loader',
  imports: [AnimationComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-animation [name]="name()" [width]="groupAnimation() ? 140 : 120" />
    <span class="spinner" aria-hidden="true"></span>
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      min-height: 180px;
    }

    :host > * {
      grid-area: 1 / 1;
    }

    /* Shows a spinner until the animation is loaded. */
    app-animation:not(:empty) + .spinner {
      display: none;
    }
  `,
})
export class LoaderComponent {
  private readonly group = injectState().group;
  protected readonly groupAnimation = computed(() => this.group()?.design_settings?.animation_loader);
  protected readonly name = computed(() => this.groupAnimation()?.replace(/\.json$/, '') ?? 'spinner-default-1');
}
