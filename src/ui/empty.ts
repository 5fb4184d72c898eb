import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AnimationComponent } from './animation';
import { IconComponent } from './icon';

/** Placeholder for an empty list, with a text and an optional button. */
@Component({
  selector: 'app-empty',
  imports: [AnimationComponent, IonButton, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (animation(); as name) {
      <app-animation [name]="name" [width]="width()" />
    } @else if (icon(); as src) {
      <app-icon [src]="src" />
    }
    <p>{{ text() | translate }}</p>
    <ng-content />
    @if (button(); as label) {
      <ion-button (click)="pressed.emit()">{{ label | translate }}</ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      max-width: 400px;
      margin: 0 auto;
      padding: var(--space-8) var(--space-4);
      text-align: center;
    }

    app-icon {
      padding: var(--space-5);
      border-radius: var(--round);
      background: var(--accent-soft);
      color: var(--accent-text);
      font-size: 40px;
    }

    p {
      font-size: var(--type-m);
      font-weight: 600;
      text-wrap: balance;
    }

    ion-button {
      min-width: 200px;
    }
  `,
})
export class EmptyComponent {
  readonly text = input.required<string>();
  /** Name of an animation; without it, `icon` is shown. */
  readonly animation = input<string>();
  readonly width = input(200);
  readonly icon = input<string>();
  readonly button = input<string>();

  readonly pressed = output();
}
