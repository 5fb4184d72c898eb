import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { safeUrl } from '../platform/browser';
import { injectPopup } from './dialogs';
import { IconComponent } from './icon';
import { setPopupLabel } from './popup-shell';

/**
 * Shows an external page in a popup. The page can't navigate the app elsewhere, and `javascript:` URLs are rejected.
 */
@Component({
  selector: 'app-framed-page',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'ui.close' | translate" (click)="popup.close()">
      <app-icon src="assets/icons/close.svg" />
    </button>
    <iframe
      allow="payment *"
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
      min-height: 0;
    }

    button {
      align-self: end;
    }

    iframe {
      height: var(--popup-height);
      /* In low windows the frame shrinks, and its page scrolls. */
      min-height: 0;
      border: 0;
    }
  `,
})
export class FramedPageComponent {
  readonly url = input.required<string>();
  /** Translation key or plain text. */
  readonly name = input.required<string>();

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly popup = injectPopup();
  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustResourceUrl(safeUrl(this.url()) ?? 'about:blank'),
  );

  constructor() {
    setPopupLabel(this.name);
  }
}
