/** The browsers' words for code that didn't come: no connection, or a newer version is out. */
const MISSING_CODE = /dynamically imported module|Importing a module script/;

export function isCodeMissing(error: unknown): boolean {
  return error instanceof Error && MISSING_CODE.test(error.message);
}

/** What ended a worker. Browsers have words for an error in its code, none for code that didn't come. */
export function workerError({ message }: Partial<ErrorEvent>): Error {
  return new Error(message ?? 'Importing a module script failed');
}
