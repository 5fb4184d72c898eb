import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from '../ui/animation';

/** Animation that covers the page when an order in progress has been completed or canceled. */
@Component({
  selector: 'app-order-end',
  imports: [AnimationComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A tap skips the animation, which may take long to load.
  host: { role: 'status', '[class.canceled]': 'canceled()', '(click)': 'played.emit()' },
  template: `
    @let animation = this.animation();
    <h2>{{ animation.text | translate }}</h2>
    <app-animation [name]="animation.name" [speed]="animation.speed" [width]="300" (played)="played.emit()" />
  `,
  styles: `
    :host {
      display: grid;
      position: fixed;
      z-index: 100;
      inset: 0;
      align-content: center;
      justify-items: center;
      gap: var(--space-6);
      padding: var(--space-4);
      background: color-mix(in srgb, var(--page) 88%, transparent);
      backdrop-filter: blur(6px);
      animation: appear var(--calm);
    }

    h2 {
      max-width: 300px;
      padding: var(--space-3) var(--space-4);
      border-radius: var(--corner);
      background: var(--ion-color-complete);
      color: var(--ion-color-complete-contrast);
      font-size: var(--type-m);
      text-align: center;
    }

    :host(.canceled) h2 {
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
    }

    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export class OrderEndComponent {
  readonly canceled = input(false, { transform: booleanAttribute });

  readonly played = output();

  protected readonly animation = computed(() =>
    this.canceled()
      ? { text: 'orders.order-canceled', name: 'order-canceled-animation', speed: 0.8 }
      : { text: 'orders.order-completed', name: 'success-animation', speed: 0.6 },
  );
}
