import { Signal, computed, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { safeUrl } from '../platform/browser';

/** What a frame may show: another firm's page, never a script in the place of an address. Its looks are in framed-page.scss. */
export function injectFramedPage(address: Signal<string>) {
  const sanitizer = inject(DomSanitizer);
  return computed(() => sanitizer.bypassSecurityTrustResourceUrl(safeUrl(address()) ?? 'about:blank'));
}
