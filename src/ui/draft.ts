import { Injectable, computed, inject, signal } from '@angular/core';
import { omit } from 'es-toolkit';
import { EndVisit } from '../core/store/auth';
import { injectState } from '../core/store/state';

@Injectable({ providedIn: 'root' })
class Drafts {
  readonly drafts = signal<Record<string, unknown>>({});

  constructor() {
    injectState()
      .each(EndVisit)
      .subscribe(() => this.drafts.set({}));
  }
}

/**
 * Keeps the input of a popup after it was closed, until `drop()` is called or the visit ends (`EndVisit`). Popups that
 * use the same `name` share the input.
 */
export function injectDraft<T>(name: () => string) {
  const { drafts } = inject(Drafts);
  return {
    value: computed(() => drafts()[name()] as T | undefined),
    write: (value: T) => drafts.update(all => ({ ...all, [name()]: value })),
    drop: () => drafts.update(all => omit(all, [name()])),
  };
}
