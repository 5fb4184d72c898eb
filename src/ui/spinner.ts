import { IonSpinner } from '@ionic/angular/ion-spinner';
import { SpinnerNameDirective } from './spinner-name';

/** The control and its name. Pages that open without Ionic's controls turn an element of the class `spinner`. */
export const Spinner = [IonSpinner, SpinnerNameDirective] as const;
