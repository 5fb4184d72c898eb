import { Directive, input } from '@angular/core';
import { translate } from '@ngx-translate/core';

/** Names a spinner for screen readers: a button that contains only a spinner has no other name. */
@Directive({ selector: 'ion-spinner, .spinner', host: { role: 'progressbar', '[attr.aria-label]': 'name()' } })
export class SpinnerLabelDirective {
  readonly label = input('loading-please-wait');
  protected readonly name = translate(() => this.label());
}
