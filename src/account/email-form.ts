import type { Signal } from '@angular/core';
import type { IonInput } from '@ionic/angular/ion-input';
import { emailProblem, findEmail } from '../checkout/payment/find-email';
import { injectRecordForm } from '../customer/record/record-form';
import { injectDialogs } from '../ui/dialogs';

/**
 * Creates a form for the customer's name and e-mail address. If the customer tries to save an invalid address,
 * `emailInput` gets the focus.
 */
export function injectEmailForm(emailInput: Signal<IonInput | undefined>) {
  const form = injectRecordForm('account');
  const dialogs = injectDialogs();

  async function save() {
    const { email } = form.values();
    const problem = emailProblem(email);
    if (problem) {
      void dialogs.toast(problem);
      return void emailInput()?.setFocus();
    }
    if (await form.save({ email: findEmail(email) }))
      void dialogs.toast('account-settings.saved_data_successfully', { color: 'primary' });
  }

  return { ...form, save };
}
