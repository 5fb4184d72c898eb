import { IonSpinner } from '@ionic/angular/ion-spinner';
import { SpinnerLabelDirective } from './spinner-label';

/**
 * Ionic's spinner and the directive that names it for screen readers. Pages that must not load Ionic's
 * components use an element with the class `spinner` instead.
 */
export const Spinner = [IonSpinner, SpinnerLabelDirective] as const;
