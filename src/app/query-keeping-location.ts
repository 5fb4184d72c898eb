import { HashLocationStrategy } from '@angular/common';
import { Injectable, inject, DOCUMENT } from '@angular/core';

/** The route lives behind the "#"; what the app was opened with before it stays there through every navigation. */
@Injectable({ providedIn: 'root' })
export class QueryKeepingLocationStrategy extends HashLocationStrategy {
  private readonly window = inject(DOCUMENT).defaultView;

  override prepareExternalUrl(internal: string) {
    return (this.window?.location.search ?? '') + super.prepareExternalUrl(internal);
  }
}
