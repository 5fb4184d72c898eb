import { inject } from '@angular/core';
import { injectState } from '../../core/store/state';
import type { AutosaveField } from '../../ui/autosave-fields';
import { injectAutosaveForm } from '../../ui/autosave-form';
import { CustomerRecord } from './customer-record';

type Name = 'firstName' | 'lastName';

/** Creates a form for the customer's name, which saves changes automatically. */
export function injectNameForm(labels: Record<Name, string>) {
  const { user } = injectState();
  const record = inject(CustomerRecord);
  const fields: AutosaveField<Name>[] = [
    { name: 'firstName', label: labels.firstName, autocomplete: 'given-name', required: true },
    { name: 'lastName', label: labels.lastName, autocomplete: 'family-name', required: true },
  ];
  const form = injectAutosaveForm<Name>({
    id: () => user()?.customer_id,
    stored: user,
    required: () => ['firstName', 'lastName'],
    save: changes => record.save(() => changes),
  });
  return { ...form, fields };
}
