import { exitApp } from '../platform/app';
import type { Dialogs } from './dialogs';

/** Asks whether to close the app. Called by the back button on pages without a previous page. */
export async function confirmExit(dialogs: Dialogs) {
  if (await dialogs.confirm('do-you-want-to-exit-app', { yes: 'exit' })) await exitApp();
}
