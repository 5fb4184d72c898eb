import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { copyText } from '../platform/clipboard';
import { injectDialogs } from './dialogs';
import { IconComponent } from './icon';

/** Button that shows a code or password and copies it. */
@Component({
  selector: 'app-copy-button',
  imports: [IconComponent, IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-button size="small" shape="round" [disabled]="copied()" (click)="copy()">
      @if (copied()) {
        {{ 'affiliate.copied' | translate }}!
      } @else {
        <app-icon slot="start" src="assets/icons/copy.svg" />
        {{ failed() ? 'Try again' : text() }}
      }
    </ion-button>
  `,
})
export class CopyButtonComponent {
  readonly text = input.required<string>();

  private readonly dialogs = injectDialogs();
  protected readonly copied = signal(false);
  protected readonly failed = signal(false);

  protected async copy() {
    try {
      await copyText(this.text());
      this.copied.set(true);
      setTimeout(() => this.copied.set(false), 1000);
    } catch {
      this.failed.set(true);
      await this.dialogs.toast('Try again!', { color: 'primary', duration: 1000 });
      this.failed.set(false);
    }
  }
}
