/** The browsers' words for code that didn't come: no connection, or a newer version is out. */
const MISSING_CODE = /dynamically imported module|Importing a module script/;

export function isCodeMissing(error: unknown): boolean {
  return error instanceof Error && MISSING_CODE.test(error.message);
}

/**
 * Loads the page once more. Browsers never ask again for code that failed to come, and a newer
 * version has other files. While no server answers, the page stays: there would be none.
 */
export async function startAnew(): Promise<void> {
  const answer = await fetch('index.html').catch(() => null);
  if (!answer?.ok) {
    const detail = 'Please check your connection and try again.';
    throw { summary: 'No answer from the server', detail };
  }
  location.reload();
}
