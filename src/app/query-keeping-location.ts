import { HashLocationStrategy, Location } from '@angular/common';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { BackEntries } from '../ui/back-button';

/** Keeps the URL's query string when the route changes. The route is in the hash, after the query string. */
@Injectable({ providedIn: 'root' })
export class QueryKeepingLocationStrategy extends HashLocationStrategy {
  private readonly window = inject(DOCUMENT).defaultView;
  /** Injected here, so that `BackEntries` listens to the browser's Back button before the router does. */
  private readonly backEntries = inject(BackEntries);

  override prepareExternalUrl(internal: string) {
    return (this.window?.location.search ?? '') + super.prepareExternalUrl(internal);
  }

  override pushState(state: object | null, title: string, path: string, query: string) {
    super.pushState(this.backEntries.stateFor(state, this.externalUrl(path, query), 1), title, path, query);
  }

  override replaceState(state: object | null, title: string, path: string, query: string) {
    super.replaceState(this.backEntries.stateFor(state, this.externalUrl(path, query)), title, path, query);
  }

  private externalUrl(path: string, query: string) {
    return this.prepareExternalUrl(path + Location.normalizeQueryParams(query));
  }
}
