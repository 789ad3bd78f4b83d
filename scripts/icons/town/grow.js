// Runs in the page that draws the town: lets houses, trees and traffic grow along the streets.
{
  const get = (id) => document.getElementById(id);
  // The fixed start makes the town the same in each rendering. One more or one fewer call of
  // `random` changes all that is drawn after it.
  let seed = 7;
  const random = (from = 0, to = 1) => {
    // The state stays between 1 and 2147483646, so the product is small enough to be exact, and
    // the result lies between `from` and `to`.
    seed = (seed * 16807) % 2147483647;
    return from + (seed / 2147483647) * (to - from);
  };
  const add = (parent, markup) => get(parent).insertAdjacentHTML('beforeend', markup);

  const streets = [...document.querySelectorAll('#streets path')].map((path) => {
    const length = path.getTotalLength();
    // The place at a length along the street and its direction in radians, taken from the points
    // one unit before and after. At the ends of the path the missing one is replaced by the end
    // itself.
    const at = (l) => {
      const a = path.getPointAtLength(Math.max(0, l - 1));
      const b = path.getPointAtLength(Math.min(length, l + 1));
      return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, turn: Math.atan2(b.y - a.y, b.x - a.x) };
    };
    return { path, id: path.id, d: path.getAttribute('d'), width: +path.dataset.width, length, at };
  });
  // The kerbs of all streets are drawn before any road. Street by street, a kerb would cross the
  // road drawn before it at a junction. Eight units more in width show as four on each side.
  for (const [extra, colour] of [
    [8, 'kerb'],
    [0, 'road'],
  ]) {
    for (const { d, width } of streets) {
      add('roads', `<path d="${d}" stroke="var(--${colour})" stroke-width="${width + extra}" />`);
    }
  }
  for (const { d } of streets.filter(({ width }) => width > 30)) {
    add(
      'roads',
      `<path d="${d}" stroke="var(--roof)" stroke-width="2" stroke-dasharray="14 16" />`,
    );
  }

  // Everything that takes up room, as circles: {x, y, r}.
  const taken = [{ x: 800, y: 520, r: 84 }];
  // A chain of overlapping circles stands for the street: one each 8 units, and for a width of 40
  // each with a radius of 25.
  for (const { length, width, at } of streets) {
    for (let l = 0; l < length; l += 8) taken.push({ ...at(l), r: width / 2 + 5 });
  }
  const river = document.querySelector('.water');
  for (let l = 0; l < river.getTotalLength(); l += 14) {
    const { x, y } = river.getPointAtLength(l);
    taken.push({ x, y, r: 52 });
  }
  // Compares squares, which saves the root. Circles that just touch are not free: radii of 10 and
  // 5 need more than 15 between their centres.
  const free = (x, y, r) => taken.every((t) => (t.x - x) ** 2 + (t.y - y) ** 2 > (t.r + r) ** 2);
  const inside = (selector, x, y) =>
    [...document.querySelectorAll(selector)].some((shape) =>
      shape.isPointInFill(new DOMPoint(x, y)),
    );

  // A roof from above: the side that faces the low sun in the west is the lighter one.
  function house(x, y, width, depth, turn, side) {
    // The house is drawn around its own centre and then moved and turned, so half its size is what
    // the paths need.
    const [w, d] = [width / 2, depth / 2];
    // In some houses somebody is at home already.
    const door =
      random() < 0.3
        ? `<rect class="lamp" x="${random(-w, w - 8)}" y="${side > 0 ? -d - 3 : d}" width="8" height="3" />`
        : '';
    const degrees = (turn * 180) / Math.PI;
    const place = `transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${degrees.toFixed(1)})"`;
    const lit = Math.sin(turn) < 0 ? ['roof-dark', 'roof'] : ['roof', 'roof-dark'];
    // The shift of 8 and 7 comes before the rotation, so shadows fall the same way however a house
    // is turned.
    add(
      'shadows',
      `<rect class="shadow" transform="translate(${x + 8} ${y + 7}) rotate(${degrees})" x="${-w}" y="${-d}" width="${width}" height="${depth}" />`,
    );
    add(
      'things',
      `<g ${place}><path class="${lit[0]}" d="M${-w} ${-d}H${w}V0H${-w}z" /><path class="${lit[1]}" d="M${-w} 0H${w}V${d}H${-w}z" />${door}</g>`,
    );
  }
  for (const { length, width, at } of streets) {
    for (const side of [-1, 1]) {
      for (let l = 20; l < length - 20; l += 6) {
        const [w, d] = [random(26, 46), random(22, 30)];
        const { x, y, turn } = at(l);
        // From the middle of the street to that of the house: a width of 40 and a depth of 24 give
        // 20 + 12 + 12 = 44.
        const away = width / 2 + 12 + d / 2;
        const [hx, hy] = [x - Math.sin(turn) * away * side, y + Math.cos(turn) * away * side];
        // Two circles cover a house better than one.
        const ends = [-1, 1].map((e) => [
          hx + Math.cos(turn) * e * (w / 2 - d / 2),
          hy + Math.sin(turn) * e * (w / 2 - d / 2),
        ]);
        if (inside('.park, .field', hx, hy) || !ends.every(([ex, ey]) => free(ex, ey, d / 2 + 1)))
          continue;
        house(hx, hy, w, d, turn, side);
        // Stored 4 units larger than the house, and tested with 1 more, so the circles of two
        // houses stay over 5 units apart.
        for (const [ex, ey] of ends) taken.push({ x: ex, y: ey, r: d / 2 + 4 });
        // Skips the width of the house just built; the loop adds its usual 6.
        l += w;
      }
    }
  }
  // These are 5000 tries, not trees. Most places in a field are refused, and outside the parks
  // half of the rest, so trees stand thickest in parks.
  for (let i = 0; i < 5000; i++) {
    const [x, y, r] = [random(0, 1600), random(0, 1000), random(6, 13)];
    if (!free(x, y, r) || inside('.pond', x, y) || (inside('.field', x, y) && random() < 0.93))
      continue;
    if (!inside('.park', x, y) && random() < 0.5) continue;
    // Up to 8 units of extra room around a crown make the gaps between trees uneven.
    taken.push({ x, y, r: r + random(0, 8) });
    add('shadows', `<circle class="shadow" cx="${x + 5}" cy="${y + 4}" r="${r}" />`);
    add(
      'things',
      `<circle class="leaf" cx="${x}" cy="${y}" r="${r}" /><circle class="leaf-light" cx="${x - r * 0.25}" cy="${y - r * 0.25}" r="${r * 0.6}" />`,
    );
  }

  // Outer petals, inner petals and the middle, in this order, as later circles cover earlier ones.
  // A ring of 0 puts the single last circle in the centre.
  for (const [count, ring, r, kind] of [
    [14, 24, 7, 'petal'],
    [10, 15, 6, 'petal-light'],
    [1, 0, 10, 'petal'],
  ]) {
    for (let i = 0; i < count; i++) {
      const a = (i / count) * Math.PI * 2;
      add(
        'flower',
        `<circle class="${kind}" cx="${ring * Math.cos(a)}" cy="${ring * Math.sin(a)}" r="${r}" />`,
      );
    }
  }

  // Traffic keeps left. A tracked vehicle draws its last stretch behind it, fading out.
  function drive(kind, id, from, to, tracked) {
    const { at, width } = streets.find((s) => s.id === id);
    // 1 along the path and -1 against it. It also picks the side of the road: a path that runs
    // right has its lane above the middle going forward and below it coming back.
    const ahead = Math.sign(to - from);
    const lane = (l) => {
      const { x, y, turn } = at(l);
      return [x + Math.sin(turn) * (width / 4) * ahead, y - Math.cos(turn) * (width / 4) * ahead];
    };
    const [x, y] = lane(to);
    if (tracked) {
      // 40 equal steps along the lane, so the trace follows the bends of the street.
      const points = Array.from({ length: 41 }, (_, i) => lane(from + ((to - from) * i) / 40));
      const [[x1, y1]] = points;
      // The id comes from the street, so a second tracked vehicle on the same street would share
      // the first one's gradient.
      const fade = `fade-${id}`;
      add(
        'traces',
        `<linearGradient id="${fade}" gradientUnits="userSpaceOnUse" x1="${x1}" y1="${y1}" x2="${x}" y2="${y}">
          <stop class="tail" offset="0" stop-opacity="0" /><stop class="tail" offset="0.8" />
        </linearGradient>
        <polyline class="trace" points="${points.join(' ')}" style="stroke: url('#${fade}')" />
        <circle class="ring" cx="${x}" cy="${y}" r="46" opacity="0.8" />
        <circle class="ring" cx="${x}" cy="${y}" r="68" opacity="0.4" />`,
      );
    }
    // Vehicles are drawn front up, so one that drives right along the path needs 90 degrees, and
    // one that comes back -90.
    const degrees = (at(to).turn * 180) / Math.PI + 90 * ahead;
    add(
      'traffic',
      `<g class="${tracked ? 'tracked' : ''}" transform="translate(${x} ${y}) rotate(${degrees})"><use href="#${kind}" x="-23" y="-23" width="46" height="46" /></g>`,
    );
  }
  const other = get('town').classList.contains('school') ? 'bus' : 'car';
  // The numbers are lengths along the street. A start beyond the end, as 800 to 330, drives
  // against the direction of its path.
  drive('bus', 'west', 160, 690, true);
  drive(other, 'east', 800, 330, true);
  drive(other, 'south', 470, 250, true);
  drive(other, 'north', 60, 330, true);
  drive('car', 'west', 520, 250, false);
  drive('car', 'east', 100, 620, false);
  drive('car', 'north', 500, 150, false);
}
