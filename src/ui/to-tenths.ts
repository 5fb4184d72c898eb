/** "2.50" for 2.45. It is the exact value that is rounded: 1.45 is held a hair below, so it becomes "1.40". */
export const toTenths = (amount: number): string => Number(amount.toFixed(1)).toFixed(2);
