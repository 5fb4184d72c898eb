/** Rounds delivery costs and distances to tenths. 1.45 becomes "1.40", since its binary value is slightly lower. */
export const toTenths = (amount: number): string => Number(amount.toFixed(1)).toFixed(2);
