import { Directive, booleanAttribute, input, linkedSignal } from '@angular/core';
import { focusOn } from './autofocus';

const showInvalidEvent = 'showinvalid';

/**
 * Marks an invalid field, also for screen readers. A field that is invalid from the start, such as an empty one, is
 * only marked after the customer has left it or `showInvalid` was called. Ionic 9: a control that loses the focus
 * replaces its `ion-` classes by copies of its `ng-` classes, so both are set.
 */
@Directive({
  selector: '[appInvalid]',
  host: {
    '[class.ion-invalid]': 'invalid()',
    '[class.ng-invalid]': 'invalid()',
    '[class.ion-touched]': 'isTouched()',
    '[class.ng-touched]': 'isTouched()',
    '(focusout)': 'isTouched.set(true)',
    [`(${showInvalidEvent})`]: 'isTouched.set(true)',
  },
})
export class InvalidDirective {
  readonly invalid = input.required({ alias: 'appInvalid', transform: booleanAttribute });

  protected readonly isTouched = linkedSignal<boolean, boolean>({
    source: this.invalid,
    // A field that was valid can only become invalid by typing, so it is marked at once.
    computation: (invalid, wasTouched) => !!wasTouched || !invalid,
  });
}

/**
 * Marks all invalid fields within an element and focuses the first one. To be called when the customer presses a button
 * that needs valid fields.
 */
export function showInvalid(within: Element) {
  const fields = [...within.querySelectorAll<HTMLElement>('.ion-invalid')];
  fields.forEach(field => field.dispatchEvent(new Event(showInvalidEvent)));
  if (fields.length) focusOn(fields[0]);
  // If the fields are in a sheet, expands it, because the sheet may be too low to show the first field.
  const sheet = within.closest('ion-modal');
  if (sheet?.breakpoints) void sheet.setCurrentBreakpoint(Math.max(...sheet.breakpoints));
}
