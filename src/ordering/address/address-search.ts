import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  model,
  output,
  signal,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { of, switchMap, timer } from 'rxjs';
import { AutofocusDirective } from '../../ui/autofocus';
import { injectDraft } from '../../ui/draft';
import { IconComponent } from '../../ui/icon';
import { MapKit } from './map-kit';

/** Search field for an address, with suggestions from the map library. */
@Component({
  selector: 'app-address-search',
  imports: [AutofocusDirective, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <form (submit)="submitSearch(); $event.preventDefault()">
      <input
        #field
        type="search"
        role="combobox"
        aria-controls="suggestions"
        enterkeyhint="search"
        autocomplete="off"
        [appAutofocus]="takesFocus()"
        [value]="text()"
        [placeholder]="'new-address-modal.add-new-address' | translate"
        [attr.aria-label]="'new-address-modal.add-new-address' | translate"
        [attr.aria-expanded]="!!suggestions().length"
        (input)="onInput(field.value)"
        (keydown.arrowDown)="moveSelection(1); $event.preventDefault()"
        (keydown.arrowUp)="moveSelection(-1); $event.preventDefault()"
        (keydown.escape)="closeSuggestions($event)"
        (focus)="isTyping.set(true)"
        (blur)="isTyping.set(false); searchTerm.set('')"
      />
      <button class="icon-button" [attr.aria-label]="'new-address-modal.search' | translate">
        <app-icon src="assets/icons/search.svg" />
      </button>
    </form>
    <div id="suggestions" role="listbox" [hidden]="!suggestions().length">
      @for (suggestion of suggestions(); track $index) {
        @let parts = suggestion.split(', ');
        <!-- The list closes when the field loses the focus, so a press must not take the focus. -->
        <button
          type="button"
          role="option"
          tabindex="-1"
          [attr.aria-selected]="suggestion === text()"
          (pointerdown)="pressedSuggestion = suggestion"
          (mousedown)="$event.preventDefault()"
          (click)="submitSearch(pressedSuggestion || suggestion)"
        >
          <b>{{ parts[0] }}</b> {{ parts.slice(1).join(', ') }}
        </button>
      }
    </div>
  `,
  styleUrl: './address-search.scss',
})
export class AddressSearchComponent {
  readonly takesFocus = input(false, { transform: booleanAttribute });
  readonly map = input<google.maps.Map>();
  /** True while the field has the focus; cards and buttons then hide to make room for the keyboard. */
  readonly isTyping = model(false);
  readonly searched = output<string>();

  private readonly mapKit = inject(MapKit);
  private readonly draft = injectDraft<string>(() => 'new address');

  /** Text for which suggestions are fetched; empty after a search, or when the field loses the focus. */
  protected readonly searchTerm = signal('');
  protected readonly suggestions = toSignal(
    toObservable(computed(() => (this.map() ? this.searchTerm().trim() : ''))).pipe(
      // Debounced, since the group pays for each request.
      switchMap(text => (text ? timer(200).pipe(switchMap(() => this.fetchSuggestions(text))) : of([]))),
    ),
    { initialValue: [] },
  );

  /** Suggestion under the finger at `pointerdown`: the list may change before the `click`. */
  protected pressedSuggestion = '';

  protected readonly text = () => this.draft.value() ?? '';

  protected onInput(text: string) {
    this.draft.write(text);
    this.searchTerm.set(text);
  }

  protected moveSelection(step: number) {
    const list = this.suggestions();
    const suggestion = list[list.indexOf(this.text()) + step];
    if (suggestion) this.draft.write(suggestion);
  }

  /** Closes only the suggestions on the first Escape. The next Escape closes the popup. */
  protected closeSuggestions(event: Event) {
    if (!this.suggestions().length) return;
    event.preventDefault();
    event.stopPropagation();
    this.searchTerm.set('');
  }

  private fetchSuggestions(text: string): Promise<string[]> {
    return this.mapKit.fetchSuggestions(text, this.map()?.getBounds()).catch(() => []);
  }

  protected submitSearch(text = this.text()) {
    this.draft.write(text);
    this.searchTerm.set('');
    this.searched.emit(text);
  }
}
