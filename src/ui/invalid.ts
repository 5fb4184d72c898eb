import { Directive, booleanAttribute, input, linkedSignal } from '@angular/core';
import { focusOn } from './focused';

const asked = 'fieldasked';

/**
 * Marks a field that can't stay as it is, for eyes and for screen readers. Nobody is blamed for what they have yet to type:
 * what is wrong from the start shows once the field was left or `showInvalid` asks for it. Each time it is left, the
 * control replaces its own classes by those that forms would have set, so both kinds are there.
 */
@Directive({
  selector: '[appInvalid]',
  host: {
    '[class.ion-invalid]': 'invalid()',
    '[class.ng-invalid]': 'invalid()',
    '[class.ion-touched]': 'touched()',
    '[class.ng-touched]': 'touched()',
    '(focusout)': 'touched.set(true)',
    [`(${asked})`]: 'touched.set(true)',
  },
})
export class InvalidDirective {
  readonly invalid = input.required({ alias: 'appInvalid', transform: booleanAttribute });

  protected readonly touched = linkedSignal<boolean, boolean>({
    source: this.invalid,
    // Whoever has made the field valid or invalid has typed in it.
    computation: (invalid, former) => !!former || !invalid,
  });
}

/** For a press that can't do its work: marks all that is missing within an element, and leads to the first of it. */
export function showInvalid(within: Element) {
  const fields = [...within.querySelectorAll<HTMLElement>('.ion-invalid')];
  fields.forEach(field => field.dispatchEvent(new Event(asked)));
  if (fields.length) focusOn(fields[0]);
  // One with stops may stand too low to show much.
  const sheet = within.closest('ion-modal');
  if (sheet?.breakpoints) void sheet.setCurrentBreakpoint(Math.max(...sheet.breakpoints));
}
