/** The envelope around every answer of the API, the identity service and our own data files. */
export interface ServiceResponse<T = unknown> {
  /** 200 to 299 success, 405 no data, 400 to 599 failure. */
  code?: number | string;
  message?: string;
  data: T;
  errorMessages?: string[];
}

/** An envelope that reports a failure. Only calls without the common error step pass it on. */
export interface EnvelopeError {
  /** The envelope's code as text. */
  name?: string;
  message?: string;
}

/** What a failed call hands to its caller. */
export interface ServiceError {
  summary: string;
  detail: string;
  /** "info" shows as an info toast; the clients always leave it null. */
  severiry?: string | null;
  /** The command may have been carried out: what it changes is not known any more. */
  isOutcomeUnknown?: boolean;
}

/** The text of an envelope code that comes without texts of its own. */
export const ZorMessages: Readonly<Record<string, string | undefined>> = {
  '200': 'Ok',
  '400': 'Bad Request',
  '401': 'Your session has been terminated',
  '402': 'Unauthorized Action',
  '405': 'No data found',
  '500': 'Internal Cloud Error',
};
