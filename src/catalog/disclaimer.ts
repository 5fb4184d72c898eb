import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { storePagePopup } from '../cart/popups';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { injectGroupText } from '../ui/texts/group-text';

/** Button below the list that opens the store's notes on its catalog. */
@Component({
  selector: 'app-catalog-disclaimer-button',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (title(); as title) {
      <button type="button" aria-haspopup="dialog" (click)="showDisclaimer()">
        <app-icon src="assets/icons/info.svg" />
        {{ title }}
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      max-width: 800px;
    }

    button {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: 44px;
      margin: 0 auto;
      padding: var(--space-2) var(--space-4);
      border: 0;
      background: none;
      color: var(--text-soft);
      font-size: var(--type-xs);
      cursor: pointer;
    }

    app-icon {
      flex: none;
      font-size: 18px;
    }
  `,
})
export class CatalogDisclaimerButtonComponent {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly groupText = injectGroupText();
  private readonly pages = this.state.select(({ staticPages }) => staticPages.static_pages);

  protected readonly title = computed(() =>
    this.state.currentStore()?.staticPagesCatalogDisclaimerActive
      ? this.groupText(this.pages()?.catalogDisclaimer?.title)
      : '',
  );

  protected showDisclaimer() {
    void this.dialogs.open(storePagePopup, { page: 'catalogDisclaimer' });
  }
}
