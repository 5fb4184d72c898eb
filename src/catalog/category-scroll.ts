import { DOCUMENT, DestroyRef, Directive, ElementRef, Injector, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';
import { SetSelectedCategory } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { elementIndexAt } from '../ui/element-index-at';
import { ListScroll } from './list-scroll';
import { CatalogNav } from './nav';

/** Distance in pixels from the top of the list at which a category counts as being in view. */
const reachOffset = 80;

/** Scrolls the list when the customer selects a category. Marks the category in view when the customer scrolls. */
@Directive({ host: { 'data-scroller': '' } })
export class CategoryScrollDirective {
  private readonly list: HTMLElement = inject(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);
  private readonly nav = inject(CatalogNav);
  private readonly listScroll = inject(ListScroll);
  private readonly state = injectState();
  private readonly sections = this.list.getElementsByTagName('section');
  private readonly isIos = this.state.now(({ platformInfo }) => platformInfo.iOSPlatform);
  /**
   * Category that the customer has selected in a menu; null once they scroll. Stays marked, even if the list ends
   * before the category can reach the top.
   */
  private targetCategoryId: string | null = null;
  /** Share of the top section that is scrolled out of view. */
  private passedShare = 0;
  private width = 0;
  /**
   * First section of the list when the app last scrolled to a category, or when the list's width last changed. If the
   * list begins with another section now, its content is new.
   */
  private previousFirstSection?: Element;

  constructor() {
    // Listens here and not in the template, whose listeners would trigger change detection of the whole list with every
    // scroll event.
    const listen = (...types: string[]) =>
      merge(...types.map(type => fromEvent(this.list, type, { passive: true }))).pipe(takeUntilDestroyed());
    listen('scroll').subscribe(() => this.onScroll());
    // Browsers send `pointercancel` when a finger begins to scroll, but `touchmove` also if it moves slightly in a tap.
    listen('wheel', 'pointercancel', 'pointerdown', 'keydown')
      // Ignores taps on products, because they don't scroll. A press on the scrollbar has the list as its target.
      .pipe(filter(({ type, target }) => type !== 'pointerdown' || target === this.list))
      .subscribe(() => (this.targetCategoryId = null));

    const injector = inject(Injector);
    this.state.each(SetSelectedCategory).subscribe(category_id => {
      if (category_id) afterNextRender(() => this.showCategory(category_id), { injector });
    });

    const resizeObserver = new ResizeObserver(() => this.onResize());
    resizeObserver.observe(this.list);
    inject(DestroyRef).onDestroy(() => resizeObserver.disconnect());
  }

  /** Restores the scroll position after the list was created or its width has changed. */
  private onResize() {
    const { clientWidth } = this.list;
    if (clientWidth && clientWidth !== this.width) {
      this.width = clientWidth;
      const currentCategoryId = this.nav.currentCategoryId();
      const isStart =
        !this.list.scrollTop && !!currentCategoryId && this.findSection(currentCategoryId) === this.sections[0];
      if (currentCategoryId && !isStart) this.goTo(currentCategoryId, this.passedShare);
      this.previousFirstSection = this.sections[0];
      if (!this.passedShare && this.list.scrollTop) this.targetCategoryId = currentCategoryId;
    }
    this.reportPosition();
  }

  private showCategory(category_id: string) {
    this.targetCategoryId = category_id;
    if (this.isIos) this.stopMomentum(() => this.goTo(category_id));
    else this.goTo(category_id);
    this.reportPosition();

    // Moves the focus from the menu to the category if it was selected by keyboard.
    const entrySelector = `[data-category="${CSS.escape(category_id)}"]:focus-visible`;
    if (this.document.activeElement?.matches(entrySelector))
      this.findSection(category_id)?.querySelector('h2')?.focus({ preventScroll: true });
  }

  private goTo(category_id: string, passedShare = 0) {
    const section = this.findSection(category_id);
    if (!section) return;
    // A new list starts at the very top, because earlier orders and favourites are above its first category.
    const isStart = section === this.sections[0] && section !== this.previousFirstSection;
    this.list.scrollTop = isStart ? 0 : section.offsetTop + passedShare * section.offsetHeight;
    this.previousFirstSection = this.sections[0];
  }

  private onScroll() {
    this.reportPosition();
    // There are no categories while the menu of another store is loading.
    if (this.nav.showsOneCategory() || !this.nav.categories()) return;

    const { top: listTop } = this.list.getBoundingClientRect();
    const reachedIndex =
      this.listScroll.value.bottom < 1 ? this.sections.length : elementIndexAt(this.sections, listTop + reachOffset);
    const index = Math.min(reachedIndex, this.sections.length - 1);
    const currentCategoryId = this.targetCategoryId ?? this.nav.categories()?.at(index)?.category_id;
    if (!currentCategoryId) return;
    const section = this.sections[index].getBoundingClientRect();
    this.passedShare = this.targetCategoryId ? 0 : (listTop - section.top) / section.height;
    this.nav.setCategoryInView(currentCategoryId);
  }

  private reportPosition() {
    const { scrollTop: top, scrollHeight, clientHeight } = this.list;
    this.listScroll.report({ top, bottom: scrollHeight - top - clientHeight, isAutomatic: !!this.targetCategoryId });
  }

  /** Stops the momentum scrolling of iOS, which would continue after the jump to the category. */
  private stopMomentum(callback: () => void) {
    this.list.style.overflow = 'hidden';
    setTimeout(() => {
      this.list.style.overflow = '';
      callback();
    }, 50);
  }

  private findSection = (category_id: string) =>
    this.list.querySelector<HTMLElement>(`#category_${CSS.escape(category_id)}`);
}
