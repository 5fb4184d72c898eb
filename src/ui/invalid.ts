import { Directive, booleanAttribute, input, linkedSignal } from '@angular/core';
import { focusOn } from './autofocus';

const showInvalidEvent = 'fieldasked';

/**
 * Marks a field that can't stay as it is, for eyes and for screen readers. What is wrong from the start, such as an
 * empty field, shows once the field was left or `showInvalid` asks for it. Ionic 9: each time it is left, the control
 * replaces its own classes by those that Angular's forms would have set, so both kinds are there.
 */
@Directive({
  selector: '[appInvalid]',
  host: {
    '[class.ion-invalid]': 'invalid()',
    '[class.ng-invalid]': 'invalid()',
    '[class.ion-touched]': 'touched()',
    '[class.ng-touched]': 'touched()',
    '(focusout)': 'touched.set(true)',
    [`(${showInvalidEvent})`]: 'touched.set(true)',
  },
})
export class InvalidDirective {
  readonly invalid = input.required({ alias: 'appInvalid', transform: booleanAttribute });

  protected readonly touched = linkedSignal<boolean, boolean>({
    source: this.invalid,
    // Only by typing does a field become valid or invalid.
    computation: (invalid, wasTouched) => !!wasTouched || !invalid,
  });
}

/** For a press that can't do its work: marks all that is missing within an element, and leads to the first of it. */
export function showInvalid(within: Element) {
  const fields = [...within.querySelectorAll<HTMLElement>('.ion-invalid')];
  fields.forEach(field => field.dispatchEvent(new Event(showInvalidEvent)));
  if (fields.length) focusOn(fields[0]);
  // A sheet may stand too low to show much.
  const sheet = within.closest('ion-modal');
  if (sheet?.breakpoints) void sheet.setCurrentBreakpoint(Math.max(...sheet.breakpoints));
}
