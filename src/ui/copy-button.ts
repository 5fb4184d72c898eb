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
    <ion-button size="small" shape="round" [disabled]="isCopied()" (click)="copy()">
      @if (isCopied()) {
        {{ 'affiliate.copied' | translate }}!
      } @else {
        <app-icon slot="start" src="assets/icons/copy.svg" />
        {{ hasFailed() ? 'Try again' : text() }}
      }
    </ion-button>
  `,
})
export class CopyButtonComponent {
  readonly text = input.required<string>();

  private readonly dialogs = injectDialogs();
  protected readonly isCopied = signal(false);
  protected readonly hasFailed = signal(false);

  protected async copy() {
    try {
      await copyText(this.text());
      this.isCopied.set(true);
      setTimeout(() => this.isCopied.set(false), 1000);
    } catch {
      this.hasFailed.set(true);
      await this.dialogs.toast('Try again!', { color: 'primary', duration: 1000 });
      this.hasFailed.set(false);
    }
  }
}
