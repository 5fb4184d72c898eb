import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { splashScreen } from '../../core/pictures';
import type { GroupApp } from '../../core/records/group';
import { LoaderComponent } from '../../ui/loader';
import { setPopupLabel } from '../../ui/popup-shell';

/** The group's splash screen. */
@Component({
  selector: 'app-loading-splashscreen',
  imports: [LoaderComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <img [src]="picture()" alt="" />
    <app-loader />
  `,
  styles: `
    :host {
      display: grid;
      grid-template: 100% / 100%;
      align-items: end;
      height: 100%;
      background: var(--page);
    }

    img,
    app-loader {
      grid-area: 1 / 1;
    }

    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class LoadingSplashscreenComponent {
  readonly groupApp = input.required<GroupApp>();

  protected readonly picture = computed(() => splashScreen(this.groupApp()));

  constructor() {
    setPopupLabel('loading-please-wait');
  }
}
