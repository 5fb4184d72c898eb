import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { AnimationComponent } from '../../ui/animation';

/** Animation that briefly covers its parent after the customer has taken a reward. */
@Component({
  selector: 'app-celebration',
  imports: [AnimationComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-animation
      name="use-points-success-animation"
      [width]="350"
      [speed]="speed()"
      [loop]="false"
      (played)="finished.emit()"
    />
  `,
  styles: `
    :host {
      display: grid;
      position: absolute;
      z-index: 2;
      inset: 0;
      place-items: center;
      background: color-mix(in srgb, var(--surface) 80%, transparent);
    }
  `,
})
export class CelebrationComponent {
  readonly speed = input(1.3);
  readonly finished = output();
}
