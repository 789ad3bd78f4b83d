import { Refusal } from './answers';

/** Reads one field of a body, or throws the text that tells what is wrong with it. */
type Reader<T> = (value: unknown) => T;

/**
 * Takes the named fields out of a request body. Everything that is wrong with it is refused at once,
 * and a field that isn't asked for is dropped.
 */
export function read<Shape extends Record<string, Reader<unknown>>>(
  body: unknown,
  shape: Shape,
): { [Name in keyof Shape]: ReturnType<Shape[Name]> } {
  const source = isRecord(body) ? body : {};
  const problems: string[] = [];
  const fields = Object.entries(shape).map(([name, reader]) => {
    try {
      return [name, reader(source[name])];
    } catch (problem) {
      problems.push(`${name} ${(problem as Error).message}`);
      return [name, undefined];
    }
  });
  if (problems.length) {
    throw new Refusal(problems);
  }
  return Object.fromEntries(fields);
}

/** Text that isn't empty. */
export const text: Reader<string> = (value) =>
  (typeof value === 'string' || typeof value === 'number') && `${value}`.trim()
    ? `${value}`
    : fail('is missing');

export const anyText: Reader<string> = (value) =>
  value === undefined || value === null
    ? ''
    : typeof value === 'string' || typeof value === 'number'
      ? `${value}`
      : fail('must be text');

/** A number, or a text that holds one. */
export const number: Reader<number> = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : fail('must be a number');
};

export const latitude: Reader<number> = (value) =>
  Math.abs(number(value)) <= 90 ? number(value) : fail('must lie between -90 and 90');

export const longitude: Reader<number> = (value) =>
  Math.abs(number(value)) <= 180 ? number(value) : fail('must lie between -180 and 180');

/** An instant in milliseconds since 1970. */
export const instant: Reader<number> = (value) =>
  number(value) > 0 && number(value) < 8.64e15 ? number(value) : fail('must be a time');

export const flag: Reader<boolean> = (value) =>
  value === true || value === 'true'
    ? true
    : value === false || value === 'false'
      ? false
      : fail('must be true or false');

export const record: Reader<Record<string, unknown>> = (value) =>
  isRecord(value) ? value : fail('must be an object');

export function oneOf<const T extends string>(...words: T[]): Reader<T> {
  return (value) => words.find((word) => word === value) ?? fail(`must be ${words.join(' or ')}`);
}

export function listOf<T>(reader: Reader<T>): Reader<T[]> {
  return (value) => (Array.isArray(value) ? value.map(reader) : fail('must be a list'));
}

/** Absent, null and empty text all mean "not given". */
export function optional<T>(reader: Reader<T>): Reader<T | undefined> {
  return (value) =>
    value === undefined || value === null || value === '' ? undefined : reader(value);
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

function fail(problem: string): never {
  throw new Error(problem);
}
