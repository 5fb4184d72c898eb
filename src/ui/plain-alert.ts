import type { AlertButton } from '@ionic/core/components';
import type { Overlay } from './overlays';

interface PlainAlertOptions {
  header: string;
  message: string;
  buttons: AlertButton[];
  persistent?: boolean;
}

/** Creates an alert without Ionic, for the case that Ionic's code can't be loaded. */
export function plainAlert({ header, message, buttons, persistent }: PlainAlertOptions): Overlay {
  const dialog = document.createElement('dialog');
  const addElement = (tag: 'h2' | 'p' | 'button', textContent: string) =>
    dialog.appendChild(Object.assign(document.createElement(tag), { textContent }));
  dialog.className = 'plain-alert';
  dialog.role = 'alertdialog';
  dialog.ariaLabel = header;
  addElement('h2', header);
  addElement('p', message);
  for (const { text = '', role, handler } of buttons) {
    const close = async () => (await handler?.({})) !== false && dialog.close(role);
    addElement('button', text).addEventListener('click', () => void close());
  }
  dialog.addEventListener('cancel', event => persistent && event.preventDefault());
  const dismissed = new Promise<{ role?: string }>(resolve =>
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve({ role: dialog.returnValue });
    }),
  );
  return Object.assign(dialog, {
    present: async () => document.body.appendChild(dialog).showModal(),
    dismiss: async (_?: unknown, role?: string) => {
      dialog.close(role);
      return true;
    },
    onDidDismiss: () => dismissed,
  });
}
