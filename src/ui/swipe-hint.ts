import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalStorage } from '../core/data/local-storage';
import { injectState } from '../core/store/state';
import { AnimationComponent } from './animation';
import { needBackEntry, onBackButton } from './back-button';

type Flag = 'catalog_showed' | 'product_details_showed';

/** Explains swiping on phones and tablets, until the customer ticks not to show it again. */
@Component({
  selector: 'app-swipe-hint',
  imports: [AnimationComponent, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': '!isShown()' },
  template: `
    @if (isShown()) {
      <div class="card">
        <app-animation name="swipe-animation" [width]="140" [speed]="1.2" />
        <p>{{ text() | translate }}</p>
        <label>
          <input #box type="checkbox" [checked]="dontShowAgain()" (change)="dontShowAgain.set(box.checked)" />
          {{ 'catalog.dont-show-this-again' | translate }}
        </label>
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
      overflow: auto;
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

    label {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-height: 44px;
    }

    /* Replaces Ionic's checkbox, which would add the code for forms to the catalog's first files. */
    input {
      width: 22px;
      height: 22px;
      accent-color: var(--accent);
    }
  `,
})
export class SwipeHintComponent {
  readonly text = input.required<string>();
  /** Key in `pageInfoAnimations` (localStorage) that is true once the customer has turned the hint off. */
  readonly flag = input.required<Flag>();
  /** Shows the hint again when this value changes, unless the customer has turned it off. */
  readonly occasion = input<unknown>();

  private readonly localStorage = inject(LocalStorage);
  private readonly state = injectState();
  protected readonly dontShowAgain = signal(true);
  private readonly isClosed = linkedSignal({ source: this.occasion, computation: () => false });
  protected readonly isShown = computed(() => !this.isClosed() && this.isWanted(this.flag()));

  constructor() {
    onBackButton(() => this.close(), 100, this.isShown);
    needBackEntry(this.isShown);
  }

  protected close() {
    if (this.dontShowAgain()) this.localStorage.patch('pageInfoAnimations', { [this.flag()]: true });
    this.isClosed.set(true);
  }

  private isWanted(flag: Flag) {
    const { androidPlatform, iOSPlatform } = this.state.now(({ platformInfo }) => platformInfo);
    const isTurnedOff = this.localStorage.read('pageInfoAnimations')?.[flag];
    return (androidPlatform || iOSPlatform) && !this.state.group()?.appSuspended && !isTurnedOff;
  }
}
