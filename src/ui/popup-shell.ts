import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  inject,
  input,
} from '@angular/core';
import { TranslatePipe, translate } from '@ngx-translate/core';
import { OPEN_POPUP } from './dialogs';
import { IconComponent } from './icon';

/** Frame of a popup: title and close button above, buttons below, and scrolling content between them. */
@Component({
  selector: 'app-popup-shell',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Removes the attribute `title`, which browsers would show as a tooltip.
  host: { '[attr.title]': 'null' },
  template: `
    @if (translatedTitle() || closable()) {
      <!-- Without the role, screen readers take this for the header of the page. -->
      <header role="presentation">
        <ng-content select="[slot=start]" />
        <ng-content select="[slot=title]">
          <h2>{{ translatedTitle() }}</h2>
        </ng-content>
        @if (closable() && !popup?.locked()) {
          <button
            type="button"
            class="icon-button"
            [class.back]="back()"
            [attr.aria-label]="'ui.close' | translate"
            (click)="popup?.close()"
          >
            <app-icon [src]="back() ? 'assets/icons/back.svg' : 'assets/icons/close.svg'" />
          </button>
        }
      </header>
    }
    <div class="content" data-scroller [class.filled]="filled()"><ng-content /></div>
    <footer role="presentation"><ng-content select="[slot=footer]" /></footer>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }

    header,
    footer {
      flex: none;
    }

    header {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: 56px;
      padding: calc(var(--space-1) + var(--ion-safe-area-top, 0px)) var(--space-1) var(--space-1) var(--space-4);
      background: var(--title-background, none);
      color: var(--title-color, inherit);
    }

    h2 {
      flex: 1;
      padding-block: var(--space-2);
      font-size: var(--type-m);
    }

    .back {
      order: -1;
    }

    .content {
      flex: 1;
      min-height: 0;
      padding: var(--space-2) var(--space-4) var(--space-4);
      overflow: hidden auto;
      overscroll-behavior-y: contain;
      /* Fades out scrolling content within the padding. */
      mask: linear-gradient(transparent, #000 var(--space-2), #000 calc(100% - var(--space-4)), transparent);
    }

    .filled {
      display: flex;
      position: relative;
      flex-direction: column;
      padding: 0;
      overflow: hidden;
      mask: none;
    }

    .content:not(.filled):has(+ footer:empty) {
      padding-bottom: calc(var(--space-4) + var(--ion-safe-area-bottom, 0px));
    }

    footer {
      display: grid;
      grid-template-columns: var(--button-columns);
      gap: var(--space-2);
      padding: var(--space-3) var(--space-4) max(var(--space-4), var(--ion-safe-area-bottom, 0px));

      &:empty {
        display: none;
      }
    }
  `,
})
export class PopupShellComponent {
  readonly title = input('');
  readonly closable = input(true);
  /** Shows a back arrow instead of the close icon, for a popup that covers the whole page. */
  readonly back = input(false, { transform: booleanAttribute });
  /** The content fills the popup without padding and scrolls by itself, as a map does. */
  readonly filled = input(false, { transform: booleanAttribute });

  protected readonly popup = inject(OPEN_POPUP, { optional: true });
  protected readonly translatedTitle = translate(() => this.title());

  constructor() {
    setPopupLabel(this.title);
  }
}

/** Sets the `aria-label` of the popup that contains the component. `text` is a translation key or plain text. */
export function setPopupLabel(text: string | (() => string)) {
  const host: HTMLElement = inject(ElementRef).nativeElement;
  const label = translate(text);
  // Ionic 9: the element with the role `dialog` is in another shadow tree, where a label can't refer to the title.
  afterRenderEffect(() => {
    const dialog = host.closest('ion-modal')?.shadowRoot?.querySelector('[role=dialog]');
    if (label()) dialog?.setAttribute('aria-label', `${label()}`);
  });
}
