import { computed, inject, signal } from '@angular/core';
import { isEmptyObject, omitBy } from 'es-toolkit';
import type { Customer } from '../../core/records/customer';
import { injectState } from '../../core/store/state';
import { injectDraft } from '../../ui/draft';
import { CustomerRecord } from './customer-record';

type Details = Partial<Pick<Customer, 'firstName' | 'lastName' | 'email'>>;

/**
 * Creates a form for details of the customer. Keeps typed text until `save()` has saved it, even if the record changes
 * or the customer leaves the form. The next customer doesn't see the text.
 */
export function injectRecordForm(name: string) {
  const state = injectState();
  const record = inject(CustomerRecord);
  const draft = injectDraft<Details>(() => `${name} of ${state.user()?.customer_id}`);
  const typedDetails = computed((): Details => draft.value() ?? {});
  const saving = signal(false);

  return {
    values: computed((): Details => ({ ...state.user(), ...typedDetails() })),
    changed: computed(() => !isEmptyObject(typedDetails())),
    saving: saving.asReadonly(),
    type: (name: keyof Details, text: string) => draft.write({ ...typedDetails(), [name]: text }),
    /** Resolves with true if the details were saved. After a failure, the customer sees a message. */
    async save(corrections: Details = {}): Promise<boolean> {
      if (saving()) return false;
      saving.set(true);
      const submittedDetails = typedDetails();
      const isSaved = await record.save(() => ({ ...submittedDetails, ...corrections }));
      saving.set(false);
      // Keep text that was typed while saving.
      if (isSaved)
        draft.write(omitBy(typedDetails(), (text, name) => text === submittedDetails[name as keyof Details]));
      return isSaved;
    },
  };
}
