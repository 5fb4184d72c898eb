import type { SignedInCall } from './call';

/** Members of the previous loyalty system, with the points on their cards. */
const oldMembers = [
  { member_number: '2000417', mobile: '6944000417', points: 180 },
  { member_number: '2000852', mobile: '6944000852', points: 65 },
];

/**
 * Transfers the points of an old card to the customer. The customer enters the card's number or the old member's mobile
 * number. Each card can be used only once, and each customer can use only one card.
 */
export function migratePoints({ body, state, customer, now, sendEvent }: SignedInCall<{ memberNumberPhone?: string }>) {
  const errorResponse = (comment_id: string) => ({ success: false, comment_id });
  const cardOrMobileNumber = body.memberNumberPhone ?? '';
  if (!/^\d+$/.test(cardOrMobileNumber)) return errorResponse('phone-not-valid');
  if (customer.migration_points_taken) return errorResponse('customer-already-took-migration-points');
  const member = oldMembers.find(({ member_number, mobile }) => [member_number, mobile].includes(cardOrMobileNumber));
  if (!member) return errorResponse('no-points-in-migration-table-found');
  const { member_number, points } = member;
  if ([...state.customers.values()].some(other => other.member_number === member_number))
    return errorResponse('migration-points-already-taken');

  const { mobile } = customer;
  state.customers.set(mobile, { ...customer, member_number, migration_points_taken: true });
  const record = { timestamp: now, type: 'instore_order', points, status: 'active' } as const;
  state.points.set(mobile, [record, ...(state.points.get(mobile) ?? [])]);
  setImmediate(() => sendEvent(customer, { event: 'points_updated' }));
  return { success: true };
}
