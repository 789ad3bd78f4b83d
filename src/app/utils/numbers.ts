import type { NumberText } from '../entity';

/** Servers send numbers as such or as text. One that is missing must not count as 0. */
export const toNumber = (value: unknown) => parseFloat(String(value));

/** The server sends knots, also where a field is called "speedKPH". */
export const knotsToKmh = (knots: NumberText | null | undefined) => toNumber(knots) * 1.852;
