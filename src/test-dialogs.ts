import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { ToastController } from '@ionic/angular/toast-controller';

/** The reply of a customer who leaves a dialog open. */
export const left = {};

/** Answers alerts, popups and toasts in the customer's place. `providers` belong into the test bed. */
export function answerDialogs(...replies: (object | (() => unknown))[]) {
  const dialogs = {
    /** How the next dialogs are closed, in turn; a function does something first. Without a reply, nothing is chosen. */
    replies,
    /** The messages that were shown, "popup" for whatever has none. */
    shown: [] as string[],
    /** How many dialogs the app has closed by itself. */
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
    if (result !== left) dismiss(result);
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
