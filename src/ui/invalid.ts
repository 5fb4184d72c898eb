import { Directive, booleanAttribute, input } from '@angular/core';

/**
 * Marks a field that can't stay as it is, for eyes and for screen readers. Each time it is left, the control replaces its
 * own classes by those that forms would have set, so both kinds are there.
 */
@Directive({
  selector: '[appInvalid]',
  host: { class: 'ion-touched ng-touched', '[class.ion-invalid]': 'invalid()', '[class.ng-invalid]': 'invalid()' },
})
export class InvalidDirective {
  readonly invalid = input.required({ alias: 'appInvalid', transform: booleanAttribute });
}
