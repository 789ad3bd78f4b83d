// A script names those that it builds on only once it is there, and the view table names the view: a
// first page comes in as many turns. Of a finished build all of them are known.
import { readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const IMPORT = /(?:from|import)["'`]\.\/([\w-]+\.js)["'`]/g;
const WIDGET = /name:["'`](\w+)["'`],(?:\w+:!0,)?load:\(\)=>import\(["'`]\.\/([\w-]+\.js)["'`]\)/g;

/** Writes down which scripts a signed-in page needs for each view. `first-files.js` asks for them. */
export function listScriptsOfViews(directory) {
  const read = (file) => readFileSync(join(directory, file), 'utf8');
  const texts = new Map(
    readdirSync(directory)
      .filter((file) => /^chunk-.*\.js$/.test(file))
      .map((file) => [file, read(file)]),
  );
  const widgets = new Map();
  let frame;
  for (const [file, text] of texts) {
    for (const [, name, script] of text.matchAll(WIDGET)) {
      widgets.set(name, script);
      frame = file;
    }
  }
  const add = (file, found) => {
    if (found.has(file) || !texts.has(file)) return;
    found.add(file);
    for (const [, next] of texts.get(file).matchAll(IMPORT)) add(next, found);
  };
  const { data: views } = JSON.parse(read('assets/stub/config/routes.json'));
  const scripts = views.map(({ key, layout }) => {
    const found = new Set();
    add(frame, found);
    for (const [name] of JSON.stringify(layout).matchAll(/(?<="widget":")\w+/g)) {
      add(widgets.get(name), found);
    }
    return [key, [...found]];
  });
  const list = JSON.stringify(Object.fromEntries(scripts));
  writeFileSync(join(directory, 'assets/scripts-of-views.json'), list);
}
