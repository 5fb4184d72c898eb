import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { pairwise, startWith } from 'rxjs';
import { selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';

/**
 * Opens the home page and shows `message` if the visitor is a guest. For pages that only signed-in customers can use.
 */
export function injectCustomersOnly(message?: string) {
  const [dialogs, router] = [injectDialogs(), inject(Router)];
  injectState()
    .watch(selectVisitor)
    .pipe(startWith(null), pairwise())
    .subscribe(([formerVisitor, visitor]) => {
      if (visitor !== 'guest') return;
      // A customer who has just signed out needs no explanation.
      const hasJustSignedOut = formerVisitor === 'customer' || formerVisitor === 'unidentified';
      if (message && !hasJustSignedOut) void dialogs.toast(message);
      void router.navigateByUrl('/homepage', { replaceUrl: true });
    });
}
