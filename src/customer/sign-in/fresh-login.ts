import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { filter } from 'rxjs';
import { SetFreshLogin } from '../../core/store/auth';
import { injectState } from '../../core/store/state';
import { AnimationComponent } from '../../ui/animation';

/** Plays an animation once after a sign-in. */
@Component({
  selector: 'app-fresh-login',
  imports: [AnimationComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isPlaying()) {
      <app-animation
        name="success-animation"
        [width]="300"
        [speed]="0.8"
        [loop]="false"
        (played)="isPlaying.set(false)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      position: fixed;
      z-index: 10;
      inset: 0;
      place-items: center;
      pointer-events: none;
    }
  `,
})
export class FreshLoginComponent {
  private readonly state = injectState();
  protected readonly isPlaying = signal(false);

  constructor() {
    this.state
      .watch(({ auth }) => !!auth.user && auth.freshLogin)
      .pipe(filter(Boolean))
      .subscribe(() => {
        this.isPlaying.set(true);
        this.state.dispatch(new SetFreshLogin(false));
      });
  }
}
