import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { ToastController } from '@ionic/angular/toast-controller';

/** Result of a dialog that the customer leaves open. */
export const leaveOpen = {};

/**
 * Replaces the controllers of alerts, popups and toasts, so that each dialog closes immediately with the next result in
 * `replies`. Add `providers` to the test bed.
 */
export function answerDialogs(...replies: (object | (() => unknown))[]) {
  const dialogs = {
    /**
     * Results with which the next dialogs close, in this order. A function is called when its dialog opens, and returns
     * the result. If there is no result left, the dialog closes without a choice.
     */
    replies,
    /** Messages of the opened dialogs; "popup" for popups. */
    shown: [] as string[],
    /** Number of dialogs that the app has closed. */
    closed: 0,
    providers: [AlertController, ModalController, ToastController, LoadingController].map(provide => ({
      provide,
      useValue: { create },
    })),
  };

  async function create({ message = 'popup' }: { message?: string }) {
    dialogs.shown.push(message);
    const reply = dialogs.replies.shift() ?? {};
    const result = typeof reply === 'function' ? (reply() ?? {}) : reply;
    let dismiss!: (detail: object) => void;
    const dismissed = new Promise<object>(resolve => (dismiss = resolve));
    if (result !== leaveOpen) dismiss(result);
    return Object.assign(document.createElement('div'), {
      present: async () => undefined,
      dismiss: async () => {
        dialogs.closed++;
        dismiss({});
        return true;
      },
      onDidDismiss: () => dismissed,
    });
  }

  return dialogs;
}
