/** What every service answers with: the same envelope for successes and refusals. */
export interface Envelope {
  code: number;
  message: string;
  data: unknown;
  errorMessages?: string[];
}

export function success(data: unknown): Envelope {
  return { code: 200, message: '', data: data ?? null };
}

/** Thrown by an operation that won't do what it was asked. The texts reach the user. */
export class Refusal extends Error {
  constructor(
    readonly errorMessages: string[],
    readonly code = 400,
    /** Clients end the session on an HTTP 403, so only a missing sign-in sends one. */
    readonly httpStatus = 200,
  ) {
    super(errorMessages.join(', '));
  }
}

export function refuse(text: string, code?: number): never {
  throw new Refusal([text], code);
}

/** There is nothing to answer with: no row, no record, no trip. */
export class Nothing extends Error {}

export function nothing(message = 'No data found'): never {
  throw new Nothing(message);
}

export function envelopeOf(error: unknown): { httpStatus: number; envelope: Envelope } | undefined {
  if (error instanceof Nothing) {
    return { httpStatus: 200, envelope: { code: 405, message: error.message, data: null } };
  }
  if (error instanceof Refusal) {
    const { code, errorMessages, httpStatus } = error;
    return {
      httpStatus,
      envelope: { code, message: errorMessages[0] ?? '', data: null, errorMessages },
    };
  }
  return undefined;
}
