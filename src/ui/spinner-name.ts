import { Directive, input } from '@angular/core';
import { translate } from '@ngx-translate/core';

/** Says to those who can't see it that something is on its way: a button that only turns has no other name. */
@Directive({ selector: 'ion-spinner, .spinner', host: { role: 'progressbar', '[attr.aria-label]': 'name()' } })
export class SpinnerNameDirective {
  readonly says = input('loading-please-wait');
  protected readonly name = translate(() => this.says());
}
