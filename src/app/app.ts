import { NgComponentOutlet } from '@angular/common';
import { CUSTOM_ELEMENTS_SCHEMA, ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { SideMenu } from '../frame/side-menu';
import { handleExternalLinks } from '../platform/browser';
import { LoadingIndicatorComponent } from './loading-indicator';
import { supportPageTranslation } from './start/page-translation';
import { FeatureStarter } from './start/start-features';
import { Startup } from './start/startup';

@Component({
  selector: 'app-root',
  imports: [NgComponentOutlet, LoadingIndicatorComponent, RouterOutlet],
  // Allows `ion-app` in the template, although Ionic is loaded later.
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-app class="ion-page">
      <!-- Ionic 9 looks for this id, and hides the element from screen readers while a popup is open. -->
      <div id="ion-view-container-root" [class.beside]="menu.exists() && menu.isBeside()">
        @if (startup.isReady()) {
          <ng-container [ngComponentOutlet]="menu.component()" />
          <main [inert]="menu.isOpenAbove()">
            <router-outlet #page="outlet" (activate)="features.start()" (deactivate)="menu.close()" />
            @if (!page.isActivated) {
              <div class="spinner starting" role="progressbar" aria-label="Loading"></div>
            } @else {
              <app-loading-indicator />
            }
          </main>
        } @else {
          <div class="spinner starting" role="progressbar" aria-label="Loading"></div>
        }
      </div>
    </ion-app>
  `,
  styles: `
    #ion-view-container-root {
      display: grid;
      /* Otherwise, a side menu higher than the window would stretch the page, and hide the buttons at its end. */
      grid-template-rows: 100%;
      height: 100%;
    }

    /* Keeps the menu's column free while the menu loads. */
    .beside {
      grid-template-columns: 300px 1fr;
    }

    main {
      position: relative;
      grid-column: -2;
    }
  `,
})
export class AppComponent {
  protected readonly startup = inject(Startup);
  protected readonly features = inject(FeatureStarter);
  protected readonly menu = inject(SideMenu);

  constructor() {
    supportPageTranslation();
    handleExternalLinks();
    void this.startup.run();
  }
}
