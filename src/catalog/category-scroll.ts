import { Directive, ElementRef, afterRenderEffect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, merge } from 'rxjs';
import { injectState } from '../core/store/state';
import { elementAt } from '../ui/element-at';
import { ListScroll } from './list-scroll';
import { CatalogNav } from './nav';

/** A category is reached when its top comes this close below that of the list. */
const reach = 80;

/** Ties the list to the menus: it jumps to the category that they choose, and tells them which one it has reached. */
@Directive()
export class CategoryScrollDirective {
  private readonly area: HTMLElement = inject(ElementRef).nativeElement;
  private readonly nav = inject(CatalogNav);
  private readonly scroll = inject(ListScroll);
  private readonly iOS = injectState().select(({ platformInfo }) => platformInfo.iOSPlatform);
  private readonly sections = this.area.getElementsByTagName('section');
  /** The list stands where a menu sent it, also if that is not quite where the category could begin. */
  private sent = false;

  constructor() {
    // A listener of the template would have the whole list checked at every step of a scroll.
    const heard = (...types: string[]) =>
      merge(...types.map(type => fromEvent(this.area, type, { passive: true }))).pipe(takeUntilDestroyed());
    heard('scroll').subscribe(() => this.follow());
    heard('wheel', 'touchmove', 'pointerdown', 'keydown').subscribe(() => (this.sent = false));

    afterRenderEffect(() => {
      const chosen = this.nav.chosen();
      if (!chosen) return;
      if (this.iOS()) this.stopMomentum(() => this.jump(chosen));
      else this.jump(chosen);
    });
  }

  private follow() {
    const { scrollTop, scrollHeight, clientHeight } = this.area;
    const bottom = scrollHeight - scrollTop - clientHeight;
    this.scroll.next({ top: scrollTop, bottom });
    if (this.sent || this.nav.single()) return;

    const { top } = this.area.getBoundingClientRect();
    const place = bottom < 1 ? this.sections.length : elementAt(this.sections, top + reach);
    const current = this.nav.categories()?.at(Math.min(place, this.sections.length - 1));
    if (current) this.nav.reach(current.category_id);
  }

  private jump(category_id: string) {
    if (this.nav.single()) {
      this.area.scrollTop = 0;
      return;
    }
    const element = this.element(category_id);
    if (!element) return;
    // Above the first category stands what belongs to the beginning.
    this.area.scrollTop = category_id === this.nav.categories()?.[0]?.category_id ? 0 : element.offsetTop;
    this.sent = true;
    this.nav.reach(category_id);
  }

  /** There a list that still rolls would roll on over any jump. */
  private stopMomentum(then: () => void) {
    this.area.style.overflow = 'hidden';
    setTimeout(() => {
      this.area.style.overflow = '';
      then();
    }, 50);
  }

  private element = (category_id: string) =>
    this.area.querySelector<HTMLElement>(`#category_${CSS.escape(category_id)}`);
}
