/*
 * Turns RGBA pixels into the bytes of a PNG that stores a palette and one byte per pixel. The
 * distinct colours are counted first, then gathered in boxes that are split until there are 256 or
 * none can be split. Each box gives one palette entry, and a map from colour to box number turns
 * the pixels into rows of indexes. Alpha is not read, so transparent pixels come out opaque.
 */
import { crc32, deflateSync } from 'node:zlib';

/**
 * An opaque picture as a PNG of at most 256 colours: a third of the size, and flat drawings look
 * the same. `pixels` is RGBA, four bytes each.
 */
export function indexedPng(pixels, width, height) {
  const counts = new Map();
  for (let i = 0; i < pixels.length; i += 4) {
    const colour = (pixels[i] << 16) | (pixels[i + 1] << 8) | pixels[i + 2];
    counts.set(colour, (counts.get(colour) ?? 0) + 1);
  }
  const channel = (colour, shift) => (colour >> shift) & 255;

  // Median cut: split the box with the widest spread, weighted by its pixels, until there are 256.
  const box = (colours) => {
    const spreads = [16, 8, 0].map((shift) => {
      const values = colours.map(([colour]) => channel(colour, shift));
      return {
        shift,
        spread: values.reduce((a, b) => Math.max(a, b)) - values.reduce((a, b) => Math.min(a, b)),
      };
    });
    const widest = spreads.reduce((a, b) => (b.spread > a.spread ? b : a));
    const weight = colours.reduce((sum, [, count]) => sum + count, 0);
    // The square root keeps large plain areas from taking every split: spread 10 over 400 pixels
    // ranks 200, spread 50 over 9 pixels ranks 150. A box of one colour ranks 0.
    return { colours, weight, shift: widest.shift, rank: widest.spread * Math.sqrt(weight) };
  };
  const boxes = [box([...counts])];
  while (boxes.length < 256) {
    const next = boxes.reduce((a, b) => (b.rank > a.rank ? b : a));
    // Each box is down to one colour here, so a picture of at most 256 colours keeps them exactly.
    if (next.rank === 0) break;
    const { colours, shift } = next;
    colours.sort(([a], [b]) => channel(a, shift) - channel(b, shift));
    const middle = (channel(colours[0][0], shift) + channel(colours.at(-1)[0], shift)) / 2;
    // Values 10, 12 and 40 have their middle at 25 and are cut before the 40. The lowest value is
    // never above the middle and the highest always is, so neither half is empty.
    const cut = colours.findIndex(([colour]) => channel(colour, shift) > middle);
    boxes.splice(boxes.indexOf(next), 1, box(colours.slice(0, cut)), box(colours.slice(cut)));
  }

  const palette = Buffer.alloc(boxes.length * 3);
  const indexes = new Map();
  boxes.forEach(({ colours, weight }, index) => {
    [16, 8, 0].forEach((shift, i) => {
      const sum = colours.reduce(
        (total, [colour, count]) => total + channel(colour, shift) * count,
        0,
      );
      // The mean is weighted by pixels, so the entry lies nearest to the box's most frequent
      // colours.
      palette[index * 3 + i] = Math.round(sum / weight);
    });
    for (const [colour] of colours) indexes.set(colour, index);
  });
  const rows = Buffer.alloc((width + 1) * height);
  for (let i = 0; i < width * height; i++) {
    const colour = (pixels[i * 4] << 16) | (pixels[i * 4 + 1] << 8) | pixels[i * 4 + 2];
    // Each row starts with a filter byte, left at 0 for "no filter". At width 4, pixel 5 therefore
    // lands on byte 7.
    rows[i + Math.floor(i / width) + 1] = indexes.get(colour);
  }

  const chunk = (type, data) => {
    const body = Buffer.concat([Buffer.from(type), data]);
    const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)];
    length.writeUInt32BE(data.length);
    // The checksum covers type and data, while the length counts the data alone.
    check.writeUInt32BE(crc32(body));
    return Buffer.concat([length, body, check]);
  };
  // After width and height come bit depth 8 and colour type 3, which means palette indexes.
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 3, 0, 0, 0]);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('PLTE', palette),
    chunk('IDAT', deflateSync(rows, { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}
