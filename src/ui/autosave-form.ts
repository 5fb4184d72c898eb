import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounce, mapValues, omitBy } from 'es-toolkit';
import { ClearUser } from '../core/store/auth';
import { injectState } from '../core/store/state';
import { paused } from '../platform/app';
import { injectDialogs } from './dialogs';

type Fields<K extends string> = Partial<Record<K, string>>;

interface Options<K extends string> {
  /** Identifies the record: input for one record is never saved into another. */
  id: () => string | undefined;
  /** Returns the record's values, which the form shows until the customer types others. */
  stored: () => Fields<K> | null | undefined;
  required?: () => K[];
  /** Saves the changes. If that fails, tells the customer why and resolves with false. */
  save: (changes: Fields<K>, id: string) => Promise<boolean>;
}

/** All autosave forms of the page. Await `save()` before using data that the customer may still be typing. */
@Injectable({ providedIn: 'root' })
export class AutosaveForms {
  private readonly forms = new Set<() => Promise<boolean>>();

  constructor() {
    // Saves when the app goes to the background, because the phone may then close the app.
    paused.pipe(takeUntilDestroyed()).subscribe(() => void this.save());
  }

  register(save: () => Promise<boolean>, destroyRef: DestroyRef) {
    this.forms.add(save);
    destroyRef.onDestroy(() => {
      this.forms.delete(save);
      void save();
    });
  }

  async save(): Promise<boolean> {
    const results = await Promise.all([...this.forms].map(save => save()));
    return results.every(Boolean);
  }
}

/**
 * Creates a form that saves itself 1.5 seconds after the customer has left a field. Input stays until it is saved, even
 * if the record changes meanwhile.
 */
export function injectAutosaveForm<K extends string>({ id, stored, required = () => [], save }: Options<K>) {
  const dialogs = injectDialogs();
  const typedInput = signal<{ id?: string; fields: Fields<K> }>({ fields: {} });
  const status = signal<'' | 'touched' | 'saving' | 'saved'>('');
  const isMissing = (fields: Fields<K>) => required().some(field => fields[field]?.trim() === '');

  async function saveNow(): Promise<boolean> {
    saveSoon.cancel();
    const { id, fields } = typedInput();
    if (!id || !Object.keys(fields).length || isMissing(fields)) return true;
    status.set('saving');
    const isSaved = await save(mapValues(fields, text => text?.trim()) as Fields<K>, id);
    status.set(isSaved ? 'saved' : 'touched');
    // Keeps text that the customer has typed while the form was being saved.
    const isUnchanged = (text: unknown, field: string) => text === fields[field as K];
    if (isSaved)
      typedInput.update(current =>
        current.id === id ? { id, fields: omitBy(current.fields, isUnchanged) as Fields<K> } : current,
      );
    return isSaved;
  }

  const saveSoon = debounce(() => {
    if (isMissing(typedInput().fields)) void dialogs.toast('cart.cart-components.customer-info.the-filed-is-required');
    else void saveNow();
  }, 1500);

  inject(AutosaveForms).register(saveNow, inject(DestroyRef));
  // Input of a signed-out customer must not be saved for the next one.
  injectState()
    .each(ClearUser)
    .subscribe(() => {
      saveSoon.cancel();
      typedInput.set({ fields: {} });
      status.set('');
    });

  return {
    status: status.asReadonly(),
    values: computed(() => {
      const values = { ...stored(), ...(typedInput().id === id() && typedInput().fields) };
      // Servers may send numbers, for example for the floor.
      return mapValues(values, value => (typeof value === 'number' ? `${value}` : value)) as Fields<K>;
    }),
    touch: () => status.update(current => current || 'touched'),
    type(field: K, text: string) {
      if (typedInput().id !== id()) {
        void saveNow();
        typedInput.set({ id: id(), fields: {} });
      }
      typedInput.update(current => ({ ...current, fields: { ...current.fields, [field]: text } }));
    },
    /** Saves after a delay; to be called when a field is left. */
    commit: () => saveSoon(),
  };
}

export type AutosaveForm<K extends string> = ReturnType<typeof injectAutosaveForm<K>>;
