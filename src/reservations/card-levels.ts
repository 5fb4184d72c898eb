import { subMonths } from 'date-fns';
import { sortBy, sumBy } from 'es-toolkit';
import type { GroupApp } from '../core/records/group';
import type { LoyaltyCardLevel, PointsRecord } from '../core/records/loyalty';
import { textFor } from '../ui/texts/text-for';

/** Returns the levels of the member card; empty if the group doesn't use levels. */
export const levelsOf = (group: GroupApp | null): LoyaltyCardLevel[] =>
  (group?.points?.loyaltyCardLevelsActive && group.points.loyaltyCardLevels) || [];

export const levelName = ({ id, name }: LoyaltyCardLevel, language: string) => textFor(name, language) || id;

/** Returns the next higher level; for customers without a level, the lowest one that needs points. */
export const nextLevel = (levels: LoyaltyCardLevel[], currentLevel?: LoyaltyCardLevel | null) =>
  sortBy(levels, [level => Number(level.points)]).find(
    ({ points }) => Number(points) > Number(currentLevel?.points ?? 0),
  );

/** Returns the points that count towards a level: all points earned in the last `months`, including spent ones. */
export const pointsForLevels = (records: PointsRecord[], months: number, now = Date.now()): number =>
  sumBy(
    records.filter(({ status, timestamp }) => status === 'active' && Number(timestamp) > +subMonths(now, months)),
    ({ points = 0 }) => points,
  );
