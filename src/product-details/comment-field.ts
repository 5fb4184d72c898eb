import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductOption } from '../core/records/product';
import { conditionsMet } from '../products/options/choices';
import { ProductComposer } from './product-composer';

/** Text field for comments on a product, or for another text that the store asks for. */
@Component({
  selector: 'app-comment-field',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <label>
      {{ label() | translate }}
      <textarea
        class="writing"
        rows="2"
        [value]="isActive() ? (option().text ?? '') : ''"
        [placeholder]="isActive() ? ('product-details.write-here' | translate) : composer.obstacle(option())"
        [disabled]="!isActive()"
        (input)="write($event)"
      ></textarea>
    </label>
  `,
  styles: `
    label {
      display: grid;
      gap: var(--space-2);
      font-size: var(--type-m);
      font-weight: 700;
    }

    label:has(:disabled) {
      color: var(--text-soft);
    }
  `,
})
export class CommentFieldComponent {
  readonly option = input.required<ProductOption>();

  protected readonly composer = inject(ProductComposer);
  /** False while the option waits for a choice in another option: its text is then not ordered. */
  protected readonly isActive = computed(() => conditionsMet(this.option()));
  protected readonly label = computed(() =>
    isCommentField(this.option()) ? 'comments_option' : (this.option().title ?? ''),
  );

  protected write(event: Event) {
    const { value: text } = event.target as HTMLTextAreaElement;
    this.composer.editOption({ ...this.option(), text });
  }
}

/** Checks whether the option is the comment field that all products have, not a text field defined by the store. */
export const isCommentField = ({ default: isBuiltIn, template }: ProductOption): boolean =>
  !!isBuiltIn || template === 'comments';
