/*
 * Tests where names end up, along roads and beside the dots of towns. Text is measured by a simple
 * rule in place of a canvas, so that positions can be worked out by hand, and each test starts
 * with nothing taken.
 */
import { type Name, placeAlong, placeNames, type TextStyle } from './labels';
import { Taken } from './taken';

const style: TextStyle = { tone: 'localName', size: 10, weight: 500 };
/**
 * Six pixels a character: "Bel Road" is 48 wide.
 */
const measure = (text: string) => text.length * 6;
const frame = { x0: 0, y0: 0, x1: 1024, y1: 1024 };
const along = (...names: Name[]) => placeAlong(names, frame, measure, new Taken());

describe('names along roads', () => {
  it.each([
    { road: 'to the east', xy: [100, 500, 300, 500], degrees: 0 },
    { road: 'to the west', xy: [300, 500, 100, 500], degrees: 0 },
    { road: 'down to the right', xy: [100, 100, 300, 300], degrees: 45 },
    { road: 'up to the left', xy: [300, 300, 100, 100], degrees: 45 },
    { road: 'due south', xy: [500, 100, 500, 300], degrees: -90 },
  ])('read from left to right on a road that runs $road', ({ xy, degrees }) => {
    const [{ runs }] = along({ text: 'Bel Road', style, xy });
    expect(runs).toHaveLength(1);
    expect((runs[0].angle * 180) / Math.PI).toBeCloseTo(degrees);
    expect(runs[0]).toMatchObject({ x: (xy[0] + xy[2]) / 2, y: (xy[1] + xy[3]) / 2 });
  });

  it('follow a bend letter by letter, but never turn a corner', () => {
    // An arc of radius 200, about 195 pixels long, which turns only gently under each letter.
    const bend = Array.from({ length: 40 }, (_, i) => [
      500 - 200 * Math.cos(i / 40),
      500 - 200 * Math.sin(i / 40),
    ]).flat();
    const [{ runs }] = along({ text: 'Ring Road', style, xy: bend });
    // The blank gets no run of its own, so eight are left.
    expect(runs.map(({ text }) => text).join('')).toBe('RingRoad');
    expect(runs[0].angle).toBeLessThan(runs[7].angle);

    // With 80 pixels of road for a name of 54, the one spot tried is centred on the corner. Its
    // ends are about 38 apart, too near each other.
    expect(along({ text: 'Ring Road', style, xy: [460, 500, 500, 500, 500, 540] })).toEqual([]);
  });

  it('leave out what has no room, and repeat on a long road', () => {
    const long = { text: 'Mandi Road', style, xy: [0, 500, 1024, 500] };
    // Its only spot is where the first name already stands.
    const crossing = { text: 'Til Gali', style, xy: [512, 470, 512, 530] };
    const labels = along(long, crossing);
    expect(labels.map(({ runs }) => runs[0].text)).toEqual(['Mandi Road']);

    // The line's middle is at x = 600; a second name fits some 420 pixels to its left, while one
    // to the right would come too near the frame's edge.
    const longer = along({ text: 'Mandi Road', style, xy: [-1800, 500, 3000, 500] });
    expect(longer).toHaveLength(2);
    for (const { boxes } of longer) {
      expect(Math.min(...boxes.map(({ x0 }) => x0))).toBeGreaterThan(0);
      expect(Math.max(...boxes.map(({ x1 }) => x1))).toBeLessThan(1024);
    }
  });
});

it('moves a town to the other side of its dot before it leaves it out', () => {
  const dot = { ...style, dot: true };
  const towns = ['Agra', 'Alwar', 'Ajmer'].map((text) => ({ text, style: dot, xy: [200, 200] }));
  const [right] = placeNames([towns[0]], measure, new Taken());
  expect(right.runs[0].x).toBeGreaterThan(200);

  const taken = new Taken();
  // Blocks the right of the dot but not the dot itself, so Agra goes left. The other towns share
  // that dot, which is then taken, so no side is free for them.
  taken.take([{ x0: 210, y0: 190, x1: 300, y1: 210 }]);
  const labels = placeNames(towns, measure, taken);
  expect(labels.map(({ runs }) => runs[0].text)).toEqual(['Agra']);
  expect(labels[0].runs[0].x).toBeLessThan(200);
});
