import { Injectable, computed, inject, signal } from '@angular/core';
import { omit } from 'es-toolkit';
import { EndVisit } from '../core/store/auth';
import { injectState } from '../core/store/state';

@Injectable({ providedIn: 'root' })
class Drafts {
  readonly kept = signal<Record<string, unknown>>({});

  constructor() {
    injectState()
      .each(EndVisit)
      .subscribe(() => this.kept.set({}));
  }
}

/**
 * What was typed stays when its sheet is closed, until it is saved or the customer has left. The name tells what it was
 * typed for.
 */
export function injectDraft<T>(name: () => string) {
  const { kept } = inject(Drafts);
  return {
    value: computed(() => kept()[name()] as T | undefined),
    write: (value: T) => kept.update(all => ({ ...all, [name()]: value })),
    drop: () => kept.update(all => omit(all, [name()])),
  };
}
