/**
 * Makes and compares upright boxes, each given by its lowest and highest x and y.
 */
export interface Box {
  x0: number;
  y0: number;
  x1: number;
  y1: number;
}

/**
 * Boxes that merely share an edge touch too.
 */
export const touches = (a: Box, b: Box) =>
  a.x0 <= b.x1 && a.x1 >= b.x0 && a.y0 <= b.y1 && a.y1 >= b.y0;

export const isWithin = (inner: Box, outer: Box) =>
  inner.x0 >= outer.x0 && inner.x1 <= outer.x1 && inner.y0 >= outer.y0 && inner.y1 <= outer.y1;

/** `xy` holds x and y in turn. */
export function boxOf(xy: ArrayLike<number>): Box {
  // Without any points the box stays inside out and touches nothing.
  const box = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity };
  for (let i = 0; i < xy.length; i += 2) {
    if (xy[i] < box.x0) box.x0 = xy[i];
    if (xy[i] > box.x1) box.x1 = xy[i];
    if (xy[i + 1] < box.y0) box.y0 = xy[i + 1];
    if (xy[i + 1] > box.y1) box.y1 = xy[i + 1];
  }
  return box;
}

/** A tile's square. `margin`: part of its side added all around. */
export function tileBox(z: number, x: number, y: number, margin = 0): Box {
  // The whole map is 1 wide: at zoom 2 a side is 0.25, so tile x = 1 spans 0.25 to 0.5.
  const side = 2 ** -z;
  return {
    x0: (x - margin) * side,
    y0: (y - margin) * side,
    x1: (x + 1 + margin) * side,
    y1: (y + 1 + margin) * side,
  };
}
