const PATIENCE_MS = 30_000;

/** Reads a JSON file or answer. One that doesn't come in time fails. */
export async function fetchJson<T>(name: string, address: string): Promise<T> {
  const answer = await fetch(address, { signal: AbortSignal.timeout(PATIENCE_MS) });
  if (!answer.ok) throw new Error(`${name}: status ${answer.status}`);
  return (await answer.json()) as T;
}
