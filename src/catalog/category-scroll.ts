import { DOCUMENT, DestroyRef, Directive, ElementRef, Injector, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';
import { SetSelectedCategory } from '../core/store/catalog';
import { injectState } from '../core/store/state';
import { elementIndexAt } from '../ui/element-at';
import { ListScroll } from './list-scroll';
import { CatalogNav } from './nav';

/** A category is reached when its top comes this close below that of the list. */
const reach = 80;

/** Ties the list to the menus: it goes to the category that they choose, and tells them which one it has reached. */
@Directive()
export class CategoryScrollDirective {
  private readonly area: HTMLElement = inject(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);
  private readonly nav = inject(CatalogNav);
  private readonly scroll = inject(ListScroll);
  private readonly state = injectState();
  private readonly sections = this.area.getElementsByTagName('section');
  private readonly iOS = this.state.now(({ platformInfo }) => platformInfo.iOSPlatform);
  /** The category that a menu sent the list to, also if its heading can't quite reach the top. */
  private sentTo: string | null = null;
  /** How much of the section at the top is scrolled away. */
  private passed = 0;
  private width = 0;
  private first?: Element;

  constructor() {
    // A listener of the template would have the whole list checked at every step of a scroll.
    const heard = (...types: string[]) =>
      merge(...types.map(type => fromEvent(this.area, type, { passive: true }))).pipe(takeUntilDestroyed());
    heard('scroll').subscribe(() => this.follow());
    heard('wheel', 'touchmove', 'pointerdown', 'keydown')
      // A press on the scrollbar has the list itself as its target, a tap on a product doesn't scroll.
      .pipe(filter(({ type, target }) => type !== 'pointerdown' || target === this.area))
      .subscribe(() => (this.sentTo = null));

    const injector = inject(Injector);
    this.state.each(SetSelectedCategory).subscribe(chosen => {
      if (chosen) afterNextRender(() => this.choose(chosen), { injector });
    });

    const resized = new ResizeObserver(() => this.resize());
    resized.observe(this.area);
    inject(DestroyRef).onDestroy(() => resized.disconnect());
  }

  /** A new list, and one whose rows take another form, goes to where the customer was. */
  private resize() {
    const { clientWidth } = this.area;
    if (clientWidth && clientWidth !== this.width) {
      this.width = clientWidth;
      const current = this.nav.current();
      const begins = !this.area.scrollTop && !!current && this.section(current) === this.sections[0];
      if (current && !begins) this.goTo(current, this.passed);
      this.first = this.sections[0];
      if (!this.passed && this.area.scrollTop) this.sentTo = current;
    }
    this.report();
  }

  private choose(category_id: string) {
    this.sentTo = category_id;
    if (this.iOS) this.stopMomentum(() => this.goTo(category_id));
    else this.goTo(category_id);
    this.report();

    // A customer who chose it by key goes on from there.
    const entry = `[data-category="${CSS.escape(category_id)}"]:focus-visible`;
    if (this.document.activeElement?.matches(entry))
      this.section(category_id)?.querySelector('h2')?.focus({ preventScroll: true });
  }

  private goTo(category_id: string, passed = 0) {
    const section = this.section(category_id);
    if (!section) return;
    // A new list begins above its first category, with the customer's earlier orders and favourites.
    const begins = section === this.sections[0] && section !== this.first;
    this.area.scrollTop = begins ? 0 : section.offsetTop + passed * section.offsetHeight;
    this.first = this.sections[0];
  }

  private follow() {
    this.report();
    // Another store's menu is on its way: this list has nothing to tell any more.
    if (this.nav.showsOneCategory() || !this.nav.categories()) return;

    const { top } = this.area.getBoundingClientRect();
    const place = this.scroll.value.bottom < 1 ? this.sections.length : elementIndexAt(this.sections, top + reach);
    const at = Math.min(place, this.sections.length - 1);
    const current = this.sentTo ?? this.nav.categories()?.at(at)?.category_id;
    if (!current) return;
    const section = this.sections[at].getBoundingClientRect();
    this.passed = this.sentTo ? 0 : (top - section.top) / section.height;
    this.nav.reach(current);
  }

  private report() {
    const { scrollTop: top, scrollHeight, clientHeight } = this.area;
    this.scroll.report({ top, bottom: scrollHeight - top - clientHeight, sent: !!this.sentTo });
  }

  /** There a list that still rolls would roll on over any jump. */
  private stopMomentum(then: () => void) {
    this.area.style.overflow = 'hidden';
    setTimeout(() => {
      this.area.style.overflow = '';
      then();
    }, 50);
  }

  private section = (category_id: string) =>
    this.area.querySelector<HTMLElement>(`#category_${CSS.escape(category_id)}`);
}
