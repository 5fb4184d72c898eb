import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { SideMenu } from '../frame/side-menu';
import { SideMenuComponent } from './menu/side-menu';
import { Startup } from './start/startup';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonSpinner, RouterOutlet, SideMenuComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-app>
      <!-- The name under which the popups find what to hide from screen readers while they are open. -->
      <div id="ion-view-container-root" [class.beside]="menu.exists() && menu.beside()">
        @if (startup.ready()) {
          @if (menu.exists()) {
            @defer (when menu.beside() || menu.above(); prefetch on timer(2s)) {
              <app-side-menu />
            }
          }
          <main [inert]="menu.above()"><router-outlet (activate)="startup.startRooms()" /></main>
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

    /* The menu's place is kept while it loads. */
    .beside {
      grid-template-columns: 300px 1fr;
    }

    main {
      position: relative;
      grid-column: -2;
    }

    ion-spinner {
      grid-column: 1 / -1;
      place-self: center;
    }
  `,
})
export class AppComponent {
  protected readonly startup = inject(Startup);
  protected readonly menu = inject(SideMenu);

  constructor() {
    void this.startup.run();
  }
}
