import { subMonths } from 'date-fns';
import { sortBy, sumBy } from 'es-toolkit';
import type { GroupApp } from '../core/records/group';
import type { LoyaltyCardLevel, PointsRecord } from '../core/records/loyalty';
import { textFor } from '../ui/texts/text-for';

/** The levels of the member card, where the group uses them. */
export const levelsOf = (group: GroupApp | null): LoyaltyCardLevel[] =>
  (group?.points?.loyaltyCardLevelsActive && group.points.loyaltyCardLevels) || [];

export const levelName = ({ id, name }: LoyaltyCardLevel, language: string) => textFor(name, language) || id;

/** The level above the customer's own, or the lowest one for a customer without any. */
export const nextLevel = (levels: LoyaltyCardLevel[], current?: LoyaltyCardLevel | null) =>
  sortBy(levels, [level => Number(level.points)]).find(
    ({ points }) => !current?.id || Number(points) > Number(current.points),
  );

/** What counts towards a level: all that was earned in the last months, spent or not. */
export const pointsForLevels = (records: PointsRecord[], months: number, now = Date.now()): number =>
  sumBy(
    records.filter(({ status, timestamp }) => status === 'active' && Number(timestamp) > +subMonths(now, months)),
    ({ points = 0 }) => points,
  );
