import { exitApp } from '../platform/app';
import type { Dialogs } from './dialogs';

/** For the back button of a page that leads nowhere back. */
export async function confirmExit(dialogs: Dialogs) {
  if (await dialogs.confirm('do-you-want-to-exit-app', { yes: 'exit' })) await exitApp();
}
