import { createHash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { buildTown, type Town } from './streets';

const HERE = fileURLToPath(new URL('.', import.meta.url));
const CACHE = fileURLToPath(new URL('../../node_modules/.cache/', import.meta.url));

/** The town comes out the same each time, so it is built once, until a file of this folder changes. */
export function keptTown(): Town {
  const plans = createHash('sha256');
  for (const file of readdirSync(HERE)) plans.update(readFileSync(HERE + file));
  const builtBy = plans.digest('hex');
  const file = `${CACHE}town.json`;
  try {
    const kept = JSON.parse(readFileSync(file, 'utf8'));
    if (kept.builtBy === builtBy) return kept.town;
  } catch {
    // There is none yet.
  }
  const town = buildTown();
  mkdirSync(CACHE, { recursive: true });
  // Other processes read it meanwhile: they find the old one or the whole new one.
  writeFileSync(`${file}.${process.pid}`, JSON.stringify({ builtBy, town }));
  renameSync(`${file}.${process.pid}`, file);
  return town;
}
