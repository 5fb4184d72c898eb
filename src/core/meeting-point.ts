import type { Address } from './records/address';

/** A place where customers come to the courier: it has neither a doorbell nor a floor. */
export const isMeetingPoint = (address?: Pick<Address, 'fixed_address_id' | 'fixed_address_type'> | null): boolean =>
  !!address?.fixed_address_id && address.fixed_address_type === 'meeting_point';
