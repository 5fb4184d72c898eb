/** Rounds to tenths: 2.45 becomes "2.50", but 1.45 becomes "1.40", since its binary value is slightly lower. */
export const toTenths = (amount: number): string => Number(amount.toFixed(1)).toFixed(2);
