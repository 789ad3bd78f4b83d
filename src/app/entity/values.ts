/** An id as the server gives it: a number in some answers, text in others. Compare as text. */
export type Id = number | string;

/** A number that the server sends as a number or as text; convert before computing. */
export type NumberText = number | string;

/** Milliseconds since the epoch. */
export type EpochMs = number;
