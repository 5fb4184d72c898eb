import { IonSpinner } from '@ionic/angular/ion-spinner';
import { SpinnerNameDirective } from './spinner-name';

/** Ionic's spinner and its name. Pages that open without Ionic's controls use an element with the class `spinner`. */
export const Spinner = [IonSpinner, SpinnerNameDirective] as const;
