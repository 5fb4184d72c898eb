import type { Address } from '../../core/records/address';
import { hasAllFields } from './address-draft';

/** Message beside the pin of an address. */
export interface PinHint {
  lines: string[];
  /** Shows the first line as a warning. */
  isWarning?: boolean;
}

/**
 * Returns the message for the pin. After a search, it advises the customer to correct the pin's position. After the pin
 * was moved, it shows the postal code and region of the new position.
 */
export function pinHint(
  address: Address,
  wasMoved: boolean,
  moveKey: 'move-the-map' | 'move-the-marker',
  translate: (key: string) => string,
): PinHint | undefined {
  const translateText = (key: string) => translate(`new-address-modal.${key}`);
  const { user_point_postal_code: postalCode, region } = address.address_components ?? {};
  if (wasMoved) {
    if (!postalCode) return undefined;
    const lines = [
      translateText('marker-information-from-google-map'),
      `${translateText('postal_code')}: ${postalCode}`,
    ];
    return { lines: region ? [...lines, `${translateText('region')}: ${region}`] : lines };
  }
  const advice = `${translateText(moveKey)} ${translateText('to-correct-your-address')}`;
  if (address.unverified) return { lines: [translateText('your-address-is-unverified'), advice], isWarning: true };
  return hasAllFields(address) ? { lines: [advice] } : undefined;
}
