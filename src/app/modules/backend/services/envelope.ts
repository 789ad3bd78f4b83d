import {
  type EnvelopeError,
  type PaginationResponse,
  type ServiceResponse,
  type TripTrace,
  ZorMessages,
} from '../../../entity';

export const UNREADABLE = 'The server sent an answer that can not be read';

/** What an answer without data becomes on the plain client. */
export type NoAnswer = Record<string, never>;

/** An answer of the plain client; 406 asks for a new password. Check before use. */
export type PlainAnswer<T> = T | 406 | NoAnswer;

/** Gateways and sign-in pages of a network answer too, but in words of their own. */
export function isEnvelope(answer: unknown): answer is ServiceResponse {
  if (typeof answer !== 'object' || !answer) return false;
  return ['code', 'data', 'errorMessages'].some((key) => key in answer);
}

/** What the server itself says about a failure; empty if it says nothing. */
export function textsIn(answer: unknown): string {
  return isEnvelope(answer) ? [answer.errorMessages ?? []].flat().join(', ') : '';
}

/** Opens the envelope of an answer to `HttpClient`. */
export function parse<T>(reply: ServiceResponse<T> | null): T {
  const { code, message, errorMessages, data } = present(reply);
  if (Number(code) === 405) throw envelopeError(message || ZorMessages['405'], code);
  if (reportsFailure(code)) {
    throw envelopeError(errorMessages?.join(',') ?? ZorMessages[String(code)], code);
  }
  return data;
}

/** Opens the envelope of an answer to `PlainHttpClient`. */
export function extractData<T>(reply: ServiceResponse<T> | null): PlainAnswer<T> {
  const { code, errorMessages, data } = present(reply);
  if (Number(code) === 406) return 406;
  if (errorMessages?.length) throw envelopeError(errorMessages.join(', '));
  return data || {};
}

/** The same for calls that answer nothing but whether they worked. */
export function requireSuccess(reply: ServiceResponse | null): unknown {
  const { code, errorMessages, data } = present(reply);
  const texts = errorMessages?.join(', ');
  if (errorMessages?.length || (reportsFailure(code) && Number(code) !== 406)) {
    throw envelopeError(texts || ZorMessages[String(code)]);
  }
  return data;
}

/** A text that somebody waits for, such as a link. */
export function requireText(data: unknown): string {
  if (typeof data === 'string' && data) return data;
  throw envelopeError(UNREADABLE);
}

/** The records of a list. Some services send null or an empty object in place of an empty one. */
export function listOf<T>(data: unknown): T[] {
  if (Array.isArray(data)) return data;
  if (!data || (typeof data === 'object' && !Object.keys(data).length)) return [];
  throw envelopeError(UNREADABLE);
}

/** The same for one page of a list. */
export function pageOf<T>(data: Partial<PaginationResponse<T>> | null): PaginationResponse<T> {
  requireRecord(data);
  const { page, records, totalRecords } = data || {};
  const found = listOf<T>(records);
  return {
    page: Number(page) || 0,
    records: found,
    totalRecords: Number(totalRecords) || found.length,
  };
}

/** Where a record is expected, such as a page, a list, text or number can't be trusted. */
export function requireRecord(data: unknown): void {
  if (Array.isArray(data) || (data && typeof data !== 'object')) throw envelopeError(UNREADABLE);
}

/** The same for the positions of a trip. */
export function traceOf<Position>(data: Partial<TripTrace<Position>> | null): TripTrace<Position> {
  requireRecord(data);
  // Without a speed limit nothing is too fast.
  return { speed: data?.speed ?? Infinity, data: listOf(data?.data) };
}

function present<T>(reply: ServiceResponse<T> | null): ServiceResponse<T> {
  if (!reply) throw envelopeError('The server sent an empty answer');
  if (!isEnvelope(reply)) throw envelopeError(UNREADABLE);
  dropGone(reply.data);
  const { errorMessages } = reply;
  // A single text may come without its list.
  return errorMessages ? { ...reply, errorMessages: [errorMessages].flat() } : reply;
}

/**
 * Services leave null in the place of a record that is gone. It goes from every list; only a row of
 * plain values within a list keeps it, since there the place says what a value is.
 */
function dropGone(data: unknown, isInList = false): void {
  if (typeof data !== 'object' || !data) return;
  if (!Array.isArray(data)) {
    for (const key in data) dropGone(data[key as never]);
    return;
  }
  const isRow = isInList && data.some((entry) => typeof entry !== 'object');
  if (isRow) return;
  let kept = 0;
  for (const entry of data) {
    if (entry === null) continue;
    dropGone(entry, true);
    data[kept++] = entry;
  }
  data.length = kept;
}

function reportsFailure(code: number | string | undefined): boolean {
  return Number(code) >= 400 && Number(code) < 600;
}

function envelopeError(message?: string, code?: number | string): EnvelopeError {
  return { name: code ? String(code) : 'Error', message };
}
