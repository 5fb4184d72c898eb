import { IonSpinner } from '@ionic/angular/ion-spinner';
import { SpinnerLabelDirective } from './spinner-label';

/**
 * Ionic's spinner and the directive that names it for screen readers. Pages that open without Ionic's controls use an
 * element with the class `spinner`.
 */
export const Spinner = [IonSpinner, SpinnerLabelDirective] as const;
