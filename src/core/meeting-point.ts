import type { Address } from './records/address';

/**
 * Returns true for a fixed address where customers meet the courier. Such an address has neither a doorbell nor a
 * floor.
 */
export const isMeetingPoint = (address?: Pick<Address, 'fixed_address_id' | 'fixed_address_type'> | null): boolean =>
  !!address?.fixed_address_id && address.fixed_address_type === 'meeting_point';
