import { HashLocationStrategy, Location } from '@angular/common';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { BackEntries } from '../ui/back-button';

/** Keeps the query string before the "#" through every navigation; routes are in the hash. */
@Injectable({ providedIn: 'root' })
export class QueryKeepingLocationStrategy extends HashLocationStrategy {
  private readonly window = inject(DOCUMENT).defaultView;
  /**
   * Injected here so that `BackEntries` listens before the router does. The router reports steps back only if they lead
   * to another page.
   */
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
