import type { Px } from '../types';

/**
 * Gathers points that lie within `reach` of the first point of a group, across and down, in one
 * pass: each point looks only at the groups of its own and the neighbouring squares.
 */
export function gather<T>(things: readonly T[], place: (thing: T) => Px, reach: number): T[][] {
  const squares = new Map<string, { first: Px; members: T[] }[]>();
  const groups: T[][] = [];
  for (const thing of things) {
    const at = place(thing);
    const [column, row] = [Math.floor(at.x / reach), Math.floor(at.y / reach)];
    let nearest: T[] | undefined;
    let distance = reach;
    for (let x = column - 1; x <= column + 1; x++) {
      for (let y = row - 1; y <= row + 1; y++) {
        for (const { first, members } of squares.get(`${x},${y}`) ?? []) {
          const away = Math.max(Math.abs(first.x - at.x), Math.abs(first.y - at.y));
          if (away < distance) [nearest, distance] = [members, away];
        }
      }
    }
    if (nearest) {
      nearest.push(thing);
      continue;
    }
    const members = [thing];
    groups.push(members);
    const key = `${column},${row}`;
    squares.set(key, [...(squares.get(key) ?? []), { first: at, members }]);
  }
  return groups;
}
