import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { choicePicture } from '../core/pictures';
import type { OptionChoice, ProductOption } from '../core/records/product';
import { uuid } from '../core/uuid';
import { injectCatalogContext } from '../products/catalog-context';
import { pickChoice, tickChoice, withChoice } from '../products/options/choices';
import { countsChoices } from '../products/options/labels';
import { stepQuantity, limitTypedQuantity } from '../products/options/quantities';
import { injectDialogs } from '../ui/dialogs';
import { doubleTapDelay } from '../ui/double-tap-guard';
import { ChoiceRowComponent } from './choice-row';
import { ProductComposer } from './product-composer';

/** Shows the choices of an option in one or more columns. */
@Component({
  selector: 'app-choices-grid',
  imports: [ChoiceRowComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.split]': 'option().always_split_columns && !needsFullWidth()',
    '[class.short]': 'hasShortTitles()',
    '(keydown)': 'trackInput($event)',
    '(pointerdown)': 'trackInput($event)',
  },
  template: `
    <div [attr.role]="isRadio() ? 'radiogroup' : 'group'" [attr.aria-label]="option().title">
      @for (choice of option().choices; track choice.option_id_choice_id) {
        <app-choice-row
          [option]="option()"
          [choice]="choice"
          [context]="context()"
          [groupName]="groupName"
          [stacked]="hasPictures()"
          (toggled)="toggle(choice)"
          (stepped)="setQuantity(choice, $event)"
          (typed)="setQuantity(choice, $event)"
        />
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }

    app-choice-row + app-choice-row {
      border-top: 1px solid var(--line);
    }

    @container details (width > 400px) {
      :host(.split) div {
        display: grid;
        grid-template-columns: repeat(2, 1fr);
        column-gap: var(--space-6);
      }

      :host(.split) app-choice-row {
        border-top: 0;
      }
    }

    @container details (width >= 600px) {
      :host(.split.short) div {
        grid-template-columns: repeat(3, 1fr);
      }
    }
  `,
})
export class ChoicesGridComponent {
  readonly option = input.required<ProductOption>();
  /**
   * Emits when the customer has made a choice or confirmed it. Doesn't emit while arrow keys move through radio
   * choices.
   */
  readonly chosen = output();

  protected readonly context = injectCatalogContext();
  /** Random, because a set menu and its product can be open at once, and their options may have the same ids. */
  protected readonly groupName = uuid();
  protected readonly hasPictures = computed(() => !!this.option().choices?.some(choice => choicePicture(choice)));
  protected readonly isRadio = computed(() => this.option().type === 'radio');
  /** True if the choices have pictures or quantities, for which columns would be too narrow. */
  protected readonly needsFullWidth = computed(() => this.hasPictures() || countsChoices(this.option()));
  /** True if all titles are short: three columns then fit. */
  protected readonly hasShortTitles = computed(
    () => !!this.option().choices?.every(({ title = '' }) => title.length < 15),
  );

  /**
   * True if the last input was an arrow key in a radio group. Arrow keys select every choice on their way, so the
   * customer may not have reached the right one yet.
   */
  private wasArrowKey = false;
  /** Time of the last tap, taken from its event, since slow phones handle events late. */
  private lastTapTime = 0;
  private wasDoubleTap = false;

  private readonly composer = inject(ProductComposer);
  private readonly dialogs = injectDialogs();

  /**
   * Records the last key or tap. Must not return false: Angular would call `preventDefault()`, and Tab wouldn't work.
   */
  protected trackInput({ key, timeStamp }: { key?: string; timeStamp: number }): void {
    this.wasArrowKey = this.isRadio() && !!key?.startsWith('Arrow');
    this.wasDoubleTap = !key && timeStamp - this.lastTapTime < doubleTapDelay;
    this.lastTapTime = timeStamp;
  }

  protected toggle(shownChoice: OptionChoice) {
    const { option, choice } = this.latest(shownChoice);
    const wasTicked = !!choice.is_preselected;
    // A tap on a ticked radio choice unticks it. In four cases, the tap confirms the choice instead: an arrow key has
    // just selected it, this is a double tap, the page doesn't show the first tap yet, or the option is required.
    const isConfirmed =
      this.isRadio() &&
      wasTicked &&
      (this.wasArrowKey || this.wasDoubleTap || !shownChoice.is_preselected || !!option.is_require);
    if (!isConfirmed) {
      this.composer.editOption(
        this.isRadio()
          ? pickChoice(option, wasTicked ? undefined : choice.choice_id)
          : tickChoice(option, choice, !wasTicked, new Date()),
      );
    }
    if (isConfirmed || !this.wasArrowKey) this.chosen.emit();
  }

  /** Changes the quantity of a choice. `change` is the direction of a press on plus or minus, or a typed number. */
  protected setQuantity(shownChoice: OptionChoice, change: 'increase' | 'decrease' | number) {
    const { option, choice } = this.latest(shownChoice);
    const { translate } = this.composer;
    const { quantity, errorText } =
      typeof change === 'number'
        ? limitTypedQuantity(option, choice, change, translate)
        : stepQuantity(option, choice, change, translate);
    if (quantity !== choice.quantity) this.composer.editOption(withChoice(option, { ...choice, quantity }));
    if (errorText) void this.dialogs.alert(errorText);
  }

  /**
   * Returns the option and the choice with all edits so far. On slow phones, several taps may come before the page has
   * been updated.
   */
  private latest({ choice_id }: OptionChoice) {
    const option = this.composer.option(this.option().option_id)!;
    return { option, choice: option.choices!.find(choice => choice.choice_id === choice_id)! };
  }
}
