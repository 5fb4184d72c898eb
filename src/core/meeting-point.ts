import type { Address } from './records/address';

/** A place where customers come to the courier: it has neither a doorbell nor a floor. */
export const isMeetingPoint = (place?: Pick<Address, 'fixed_address_id' | 'fixed_address_type'> | null): boolean =>
  !!place?.fixed_address_id && place.fixed_address_type === 'meeting_point';
