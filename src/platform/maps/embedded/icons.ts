/*
 * Draws the pictures for buttons, each from a single path in a new SVG element. Colour and line
 * width are not set here.
 */
import { svgElement } from './dom';

/** Lines on a square of 16 by 16. */
export const LINES = {
  plus: 'M8 3v10M3 8h10',
  minus: 'M3 8h10',
  screen: 'M2.5 6V2.5H6M10 2.5h3.5V6M13.5 10v3.5H10M6 13.5H2.5V10',
  layers: 'M8 2 1.5 5.5 8 9l6.5-3.5zM1.5 8.5 8 12l6.5-3.5M1.5 11.5 8 15l6.5-3.5',
  pan: 'M8 2v12M2 8h12M6 4l2-2 2 2M6 12l2 2 2-2M4 6 2 8l2 2M12 6l2 2-2 2',
  circle: 'M8 2.5a5.5 5.5 0 1 1 0 11a5.5 5.5 0 1 1 0-11',
  polygon: 'M8 2l6 4.5-2.3 7H4.3L2 6.5z',
  rectangle: 'M2.5 4h11v8h-11z',
};

export function icon(name: keyof typeof LINES): SVGSVGElement {
  const picture = svgElement('svg');
  const path = svgElement('path');
  picture.setAttribute('viewBox', '0 0 16 16');
  // Screen readers skip the picture, so the button around it needs a label of its own.
  picture.setAttribute('aria-hidden', 'true');
  path.setAttribute('d', LINES[name]);
  picture.append(path);
  return picture;
}
