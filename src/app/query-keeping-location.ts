import { HashLocationStrategy, Location } from '@angular/common';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { BackEntries } from '../ui/back-button';

/** The route lives behind the "#"; what the app was opened with before it stays there through every navigation. */
@Injectable({ providedIn: 'root' })
export class QueryKeepingLocationStrategy extends HashLocationStrategy {
  private readonly window = inject(DOCUMENT).defaultView;
  /** Starts before the router listens, which hears only of those steps back that lead to another page. */
  private readonly backEntries = inject(BackEntries);

  override prepareExternalUrl(internal: string) {
    return (this.window?.location.search ?? '') + super.prepareExternalUrl(internal);
  }

  override pushState(state: object | null, title: string, path: string, query: string) {
    super.pushState(this.backEntries.mark(state, this.address(path, query), 1), title, path, query);
  }

  override replaceState(state: object | null, title: string, path: string, query: string) {
    super.replaceState(this.backEntries.mark(state, this.address(path, query)), title, path, query);
  }

  private address(path: string, query: string) {
    return this.prepareExternalUrl(path + Location.normalizeQueryParams(query));
  }
}
