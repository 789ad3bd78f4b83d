// The icon font has two thousand icons, the application uses a few dozen. While developing all of
// them are there; of a finished build only those stay whose names stand in its scripts, pages and
// data.
import { createHash } from 'node:crypto';
import { readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import subsetFont from 'subset-font';

/** Takes the unused icons out of the built application in this directory. */
export async function shipUsedIcons(directory) {
  const files = readdirSync(directory, { recursive: true }).map((file) => join(directory, file));
  const texts = files
    .filter((file) => /\.(js|html|json)$/.test(file))
    .map((file) => readFileSync(file, 'utf8'));
  const page = join(directory, 'index.html');
  const styles = files.find((file) => /^styles-\w+\.css$/.test(basename(file)));

  const { css, characters } = keepIcons(readFileSync(styles, 'utf8'), iconNames(texts.join('\n')));
  let trimmed = css;
  for (const font of files.filter((file) => /^fa-.*\.woff2$/.test(basename(file)))) {
    const small = await subsetFont(readFileSync(font), characters, { targetFormat: 'woff2' });
    trimmed = trimmed.replaceAll(basename(font), basename(replace(font, small)));
  }
  const name = basename(replace(styles, trimmed));
  writeFileSync(page, readFileSync(page, 'utf8').replaceAll(basename(styles), name));
  console.log(`Icons in use: ${characters.length}`);
}

/** The names of icons in a text. Only whole names can be found, so composed ones are refused. */
export function iconNames(text) {
  const names = new Set(text.match(/(?<![\w-])fa-[a-z\d-]*/g));
  const composed = [...names].filter((name) => name.endsWith('-'));
  if (composed.length) throw new Error(`Write icon names in full, not "${composed}" and a rest`);
  return names;
}

/** The styles without the icons that have no name here, and the characters of those that have. */
export function keepIcons(styles, names) {
  const known = new Set();
  const characters = new Set();
  const unusedMotion = /@keyframes (fa-[a-z\d-]+)\{([^{}]*\{[^{}]*\})*\}/g;
  const still = styles.replace(unusedMotion, (rule, name) => (names.has(name) ? rule : ''));
  const css = still.replace(/([^{}]+)\{([^{}]*)\}/g, (rule, selector, declarations) => {
    const selectors = selector.split(',');
    if (!selectors.every((one) => /^(\.fa)?\.fa-[a-z\d-]+$/.test(one))) return rule;
    const kept = selectors.filter((one) => names.has(one.replace(/.*\./, '')));
    if (!kept.length) return '';
    kept.forEach((one) => known.add(one.replace(/.*\./, '')));
    const [, code] = /--fa:"\\([\da-f]+)"/.exec(declarations) ?? [];
    if (code) characters.add(String.fromCodePoint(parseInt(code, 16)));
    return `${kept}{${declarations}}`;
  });
  const missing = [...names].filter((name) => !known.has(name));
  if (missing.length) throw new Error(`The icon font has no ${missing.join(', ')}`);
  return { css, characters: [...characters].join('') };
}

/** Writes the file anew under a name that tells its content, as browsers keep it by its name. */
function replace(file, content) {
  const hash = createHash('sha256').update(content).digest('hex').slice(0, 8).toUpperCase();
  const renamed = join(dirname(file), basename(file).replace(/-\w+(\.\w+)$/, `-${hash}$1`));
  rmSync(file);
  writeFileSync(renamed, content);
  return renamed;
}
