import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { AppWindow } from './start/app-window';
import { Startup } from './start/startup';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonSpinner, IonSplitPane, RouterOutlet],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-app>
      <!-- The name under which the popups find what to hide from screen readers while they are open. -->
      <div id="ion-view-container-root">
        @if (startup.view(); as view) {
          <ion-split-pane contentId="main-content" [when]="wide()" [disabled]="view === 'page'">
            <main id="main-content"><router-outlet (activate)="startup.pageShown()" /></main>
          </ion-split-pane>
        } @else {
          <ion-spinner color="dark" />
        }
      </div>
    </ion-app>
  `,
  styles: `
    #ion-view-container-root {
      display: grid;
      height: 100%;
    }

    main {
      position: relative;
      flex: 1;
      min-width: 0;
    }

    ion-spinner {
      place-self: center;
    }
  `,
})
export class AppComponent {
  protected readonly startup = inject(Startup);
  protected readonly wide = inject(AppWindow).wide;

  constructor() {
    void this.startup.run();
  }
}
