import type { Address } from '../../core/records/address';
import { hasAllParts } from './address-draft';

/** What is said beside the pin of an address. */
export interface PinHint {
  lines: string[];
  /** The first line is shown as a warning. */
  warning?: boolean;
}

/** After a search the customer may put the pin right; after that they hear where it stands now. */
export function pinHint(
  address: Address,
  wasMoved: boolean,
  moveKey: 'move-the-map' | 'move-the-marker',
  translate: (key: string) => string,
): PinHint | undefined {
  const text = (key: string) => translate(`new-address-modal.${key}`);
  const { user_point_postal_code: code, region } = address.address_components ?? {};
  if (wasMoved) {
    if (!code) return undefined;
    const lines = [text('marker-information-from-google-map'), `${text('postal_code')}: ${code}`];
    return { lines: region ? [...lines, `${text('region')}: ${region}`] : lines };
  }
  const advice = `${text(moveKey)} ${text('to-correct-your-address')}`;
  if (address.unverified) return { lines: [text('your-address-is-unverified'), advice], warning: true };
  return hasAllParts(address) ? { lines: [advice] } : undefined;
}
