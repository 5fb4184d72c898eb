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
 * What was typed stays when its sheet is closed, until it is saved or the customer has left. The name tells what it was
 * typed for.
 */
export function injectDraft<T>(name: () => string) {
  const { drafts } = inject(Drafts);
  return {
    value: computed(() => drafts()[name()] as T | undefined),
    write: (value: T) => drafts.update(all => ({ ...all, [name()]: value })),
    drop: () => drafts.update(all => omit(all, [name()])),
  };
}
