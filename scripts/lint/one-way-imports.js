/*
 * A lint rule that keeps relative imports within src/ pointing from higher layers to lower ones.
 * Each path is ranked by the first line of the room table that matches it, and an import of a
 * higher rank is reported. Between two features of equal rank, only the folder itself or its index
 * may be imported.
 */
import { dirname, relative, resolve, sep } from 'node:path';

/**
 * The rooms of src/, lowest first: a file may import from its own line and from those above it. A
 * feature knows another one by its door alone.
 */
const ROOMS = [
  [/^(app\/entity|assets|environments|platform)\//],
  [/^app\/utils\//, /^app\/modules\/backend\//],
  [/^app\/modules\/ui-components\//],
  [/^app\/core\//, /^app\/modules\/common\/(?!application-map)/],
  [/^app\/modules\/(tracker|common\/application-map)\//],
  [/^app\/modules\/[^/]+\//],
  [/^/],
];
/**
 * The index in ROOMS of the line for features; it must follow when lines are added or moved.
 */
const FEATURES = 5;

const src = resolve(import.meta.dirname, '../../src');
const inSrc = (path) => relative(src, path).replaceAll(sep, '/');
/**
 * The added slash lets an import of a folder, such as "app/utils", match its room. The first match
 * wins, so "app/modules/common/x" gets 3 and not 5, and the last pattern takes whatever is left.
 */
const roomOf = (path) => ROOMS.findIndex((line) => line.some((room) => room.test(`${path}/`)));
const featureOf = (path) => path.split('/')[2];

export const oneWayImports = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      upwards: 'Imports point one way, and "{{to}}" is further up: see ARCHITECTURE.md.',
      inside: 'Another feature is known by its door: import from "modules/{{feature}}".',
    },
  },
  create(context) {
    const from = inSrc(context.filename);
    const check = ({ source }) => {
      // An export without "from" has no source, and a dynamic import may have a computed one.
      if (typeof source?.value !== 'string' || !source.value.startsWith('.')) return;
      const to = inSrc(resolve(dirname(context.filename), source.value));
      if (to.startsWith('..')) return;
      if (roomOf(to) > roomOf(from)) {
        context.report({ node: source, messageId: 'upwards', data: { to } });
      } else if (roomOf(from) === FEATURES && roomOf(to) === FEATURES) {
        const feature = featureOf(to);
        const isDoor = /^app\/modules\/[^/]+(\/index)?$/.test(to);
        if (feature !== featureOf(from) && !isDoor) {
          context.report({ node: source, messageId: 'inside', data: { feature } });
        }
      }
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportAllDeclaration: check,
      ExportNamedDeclaration: check,
    };
  },
};
