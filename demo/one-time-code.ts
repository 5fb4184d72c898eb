import { randomInt } from 'node:crypto';

export const oneTimeCode = () => String(randomInt(1_000_000)).padStart(6, '0');
