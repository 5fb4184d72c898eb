import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/** Car to which a take-away order is brought. */
export interface Car {
  plate: string;
  comments: string | null;
}

/** Returns a function that asks for the car's plate number. It resolves with undefined if the customer cancels. */
export function injectCarPrompt() {
  const state = injectState();
  const dialogs = injectDialogs();

  return async (): Promise<Car | undefined> => {
    const { carTakeAwayPlateNumber, carTakeAwayComments } = state.now(
      ({ deliveryMethodAddress }) => deliveryMethodAddress,
    );
    let car: Car | undefined;
    const acceptInput = ({ carPlate, comments }: Record<'carPlate' | 'comments', string>) => {
      if (carPlate.trim().length < 5) {
        void dialogs.toast('fill_valid_plate_number');
        return false;
      }
      car = { plate: carPlate, comments: comments || null };
      return true;
    };
    await dialogs.alert('', {
      id: 'car',
      header: 'car_pickup_details',
      backdropDismiss: false,
      inputs: [
        { name: 'carPlate', type: 'text', value: carTakeAwayPlateNumber, placeholder: 'car_plate_number' },
        { name: 'comments', type: 'textarea', value: carTakeAwayComments, placeholder: 'comments' },
      ],
      buttons: [
        { text: 'cancel', role: 'cancel' },
        { text: 'continue', handler: acceptInput },
      ],
    });
    return car;
  };
}
