import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { DeviceStore } from '../core/data/device-store';
import { injectState } from '../core/store/state';
import { AnimationComponent } from '../ui/animation';
import { onBackButton } from '../ui/back-button';

/** Tells on phones and tablets that a swipe changes the category, until the customer wants to hear no more of it. */
@Component({
  selector: 'app-swipe-hint',
  imports: [AnimationComponent, IonButton, IonCheckbox, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!shown()' },
  template: `
    @if (shown()) {
      <div class="card">
        <app-animation name="swipe-animation" [width]="140" [speed]="1.2" />
        <p>{{ 'catalog.you-can-swipe-to-change-category' | translate }}</p>
        <ion-checkbox [checked]="forGood()" (ionChange)="forGood.set($event.detail.checked)">
          {{ 'catalog.dont-show-this-again' | translate }}
        </ion-checkbox>
        <ion-button size="small" (click)="close()">{{ 'catalog.ok-got-it' | translate }}</ion-button>
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      position: absolute;
      inset: 0;
      z-index: 2;
      justify-items: center;
      align-items: start;
      padding: 100px var(--space-4) var(--space-4);
      background: rgb(0 0 0 / 70%);
    }

    .card {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      width: min(100%, 320px);
      padding: var(--space-5);
      border-radius: var(--corner);
      background: var(--surface);
      text-align: center;
    }
  `,
})
export class SwipeHintComponent {
  private readonly device = inject(DeviceStore);
  private readonly state = injectState();
  protected readonly forGood = signal(true);
  protected readonly shown = signal(this.isWanted());

  constructor() {
    onBackButton(
      () => this.close(),
      100,
      () => this.shown(),
    );
  }

  protected close() {
    if (this.forGood()) this.device.patch('pageInfoAnimations', { catalog_showed: true });
    this.shown.set(false);
  }

  private isWanted() {
    const { androidPlatform, iOSPlatform } = this.state.now(({ platformInfo }) => platformInfo);
    const seen = this.device.read('pageInfoAnimations')?.catalog_showed;
    return (androidPlatform || iOSPlatform) && !this.state.group()?.appSuspended && !seen;
  }
}
