import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import type { StaticPages } from '../core/records/store';
import { injectState } from '../core/store/state';
import { StorePages } from '../ordering/stores/store-pages';
import { EmptyComponent } from '../ui/empty';
import { PopupShellComponent } from '../ui/popup-shell';
import { screenResource } from '../ui/screen-resource';
import { Spinner } from '../ui/spinner';
import { injectGroupText } from '../ui/texts/group-text';
import { MarkupPipe } from '../ui/texts/markup';

/** Text of the store about allergens, or its disclaimer about the catalog. */
@Component({
  selector: 'app-store-page',
  imports: [EmptyComponent, MarkupPipe, PopupShellComponent, Spinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="title()">
      @if (pages.value()) {
        <div class="prose" [innerHTML]="text() | markup"></div>
      } @else if (pages.failed()) {
        <app-empty
          text="errorMessages.problem_reaching_server"
          icon="assets/icons/wifi.svg"
          button="refresh"
          (pressed)="pages.reload()"
        />
      } @else {
        <ion-spinner />
      }
    </app-popup-shell>
  `,
  styles: `
    ion-spinner {
      display: block;
      margin: auto;
    }
  `,
})
export class StorePageComponent {
  readonly page = input<keyof StaticPages>('allergens');

  private readonly groupText = injectGroupText();
  private readonly store = injectState().currentStore;
  private readonly storePages = inject(StorePages);
  protected readonly pages = screenResource(
    () => this.store()?.store_id,
    () => this.storePages.load(),
  );
  private readonly disclaimer = computed(() => this.pages.value()?.catalogDisclaimer);
  protected readonly title = computed(() =>
    this.page() === 'allergens' ? 'popups.alergens-modal.title' : this.groupText(this.disclaimer()?.title),
  );
  protected readonly text = computed(() =>
    this.groupText(this.page() === 'allergens' ? this.pages.value()?.allergens : this.disclaimer()?.text),
  );
}
