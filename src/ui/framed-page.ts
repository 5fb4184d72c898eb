import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { safeUrl } from '../platform/browser';
import { injectPopup } from './dialogs';
import { IconComponent } from './icon';
import { setPopupLabel } from './popup-shell';

/** Another firm's page fills the popup. It can't be a script in the place of an address, nor lead the app elsewhere. */
@Component({
  selector: 'app-framed-page',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <app-icon src="assets/icons/close.svg" />
    </button>
    <iframe
      sandbox="allow-same-origin allow-scripts allow-popups allow-forms"
      [title]="name() | translate"
      [src]="page()"
    ></iframe>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
    }

    button {
      align-self: end;
    }

    iframe {
      height: calc(var(--popup-height) - 44px);
      border: 0;
    }
  `,
})
export class FramedPageComponent {
  readonly address = input.required<string>();
  /** Key of a text, or the name itself. */
  readonly name = input.required<string>();

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly popup = injectPopup();
  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustResourceUrl(safeUrl(this.address()) ?? 'about:blank'),
  );

  constructor() {
    setPopupLabel(this.name);
  }
}
