import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  booleanAttribute,
  computed,
  inject,
  input,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map, startWith, switchMap, timer } from 'rxjs';
import { moveFocus } from '../ui/autofocus';
import { IconComponent } from '../ui/icon';
import { CatalogNav, type Neighbour } from './nav';

/**
 * Buttons at the end of the list. On phones, they show the names of the previous and next category or hyper category,
 * and lead there. In wider windows, one button leads to the next hyper category, and from the last one to the first.
 */
@Component({
  selector: 'app-next-categories',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.resting]': 'isBlocked()' },
  template: `
    @if (hasHyperCategories()) {
      @if (!narrow()) {
        <button type="button" class="on" (click)="goToNext()">
          {{ 'catalog.go-to-next-hyper-category' | translate }}
        </button>
      } @else {
        @if (nav.neighbours().previous; as previous) {
          <button type="button" class="previous" (click)="goTo(previous)">
            <app-icon src="assets/icons/chevron-left.svg" />
            <span>{{ previous.name }}</span>
          </button>
        }
        @if (nav.neighbours().next; as next) {
          <button type="button" class="next" (click)="goTo(next)">
            <span>{{ next.name }}</span>
            <app-icon src="assets/icons/chevron-right.svg" />
          </button>
        }
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-2);
      max-width: 800px;
      padding: 0 var(--space-3) var(--space-4);
    }

    button {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: 48px;
      padding: var(--space-1) var(--space-2);
      border: 0;
      border-radius: var(--corner);
      background: var(--accent-soft);
      color: var(--accent-text);
      font-size: var(--type-s);
      font-weight: 600;
      cursor: pointer;
      transition: opacity var(--calm);
    }

    /* Prevents an accidental second tap from skipping the new category. */
    :host(.resting) button:not(.on, :focus-visible) {
      opacity: 0;
      pointer-events: none;
    }

    .next {
      grid-column: 2;
      justify-content: end;
      text-align: end;
    }

    .on {
      grid-column: 1 / -1;
      justify-content: center;
      justify-self: center;
      width: 200px;
      border: 1.5px solid var(--accent);
      background: none;
    }

    span {
      display: -webkit-box;
      overflow: hidden;
      line-height: 1.2;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }

    app-icon {
      flex: none;
      font-size: 20px;
    }
  `,
})
export class NextCategoriesComponent {
  readonly narrow = input(false, { transform: booleanAttribute });

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  protected readonly nav = inject(CatalogNav);
  protected readonly hasHyperCategories = computed(() => this.nav.hyperCategoryEntries().length > 1);

  private readonly visibleListKey = computed(
    () => `${this.nav.currentHyperCategoryId()} ${this.nav.showsOneCategory() && this.nav.currentCategoryId()}`,
  );
  protected readonly isBlocked = toSignal(
    toObservable(this.visibleListKey).pipe(
      switchMap(() =>
        timer(1000).pipe(
          map(() => false),
          startWith(true),
        ),
      ),
    ),
  );

  protected goTo(neighbour: Neighbour) {
    this.nav.goTo(neighbour);
    moveFocus(this.host, this.injector);
  }

  protected goToNext() {
    this.nav.goTo(this.nav.neighbours().next ?? { ...this.nav.hyperCategoryEntries()[0], isHyperCategory: true });
  }
}
