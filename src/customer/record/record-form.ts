import { computed, inject, signal } from '@angular/core';
import { isEmptyObject, omitBy } from 'es-toolkit';
import type { Customer } from '../../core/records/customer';
import { injectState } from '../../core/store/state';
import { injectDraft } from '../../ui/draft';
import { CustomerRecord } from './customer-record';

type Details = Partial<Pick<Customer, 'firstName' | 'lastName' | 'email'>>;

/**
 * What customers type of themselves, saved when they say so. Until then it stays, whatever else changes in their record
 * and also when they leave the form and come back. The next customer sees nothing of it.
 */
export function injectRecordForm(name: string) {
  const state = injectState();
  const record = inject(CustomerRecord);
  const draft = injectDraft<Details>(() => `${name} of ${state.user()?.customer_id}`);
  const typed = computed((): Details => draft.value() ?? {});
  const saving = signal(false);

  return {
    values: computed((): Details => ({ ...state.user(), ...typed() })),
    changed: computed(() => !isEmptyObject(typed())),
    saving: saving.asReadonly(),
    type: (name: keyof Details, text: string) => draft.write({ ...typed(), [name]: text }),
    /** Answers whether it was saved; if not, the customer knows why. */
    async save(corrections: Details = {}): Promise<boolean> {
      if (saving()) return false;
      saving.set(true);
      const sent = typed();
      const saved = await record.save(() => ({ ...sent, ...corrections }));
      saving.set(false);
      // What was typed meanwhile has yet to be saved.
      if (saved) draft.write(omitBy(typed(), (text, name) => text === sent[name as keyof Details]));
      return saved;
    },
  };
}
