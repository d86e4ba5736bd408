/** Days and hours of leave count to two decimals, without a negative zero. */
export const roundAmount = (amount: number): number => Number(amount.toFixed(2)) + 0;
