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
      @switch (view()) {
        @case ('loading') {
          <ion-spinner color="dark" />
        }
        @case ('menu-and-page') {
          <ion-split-pane contentId="main-content" [when]="wide()">
            <main id="main-content"><router-outlet /></main>
          </ion-split-pane>
        }
        @case ('page') {
          <main id="main-content"><router-outlet /></main>
        }
      }
    </ion-app>
  `,
  styles: `
    ion-spinner {
      margin: auto;
    }
  `,
})
export class AppComponent {
  protected readonly view = inject(Startup).view;
  protected readonly wide = inject(AppWindow).wide;

  constructor() {
    void inject(Startup).run();
  }
}
