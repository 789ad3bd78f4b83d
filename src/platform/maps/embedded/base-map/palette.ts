/** What a colour rule of a map's `styles` looks like. Rules that came later win. */
interface StyleRule {
  featureType?: string;
  elementType?: string;
  /**
   * Stylers apply in turn, and each may set a colour, a visibility or both.
   */
  stylers?: { color?: string; visibility?: string }[];
}

/** The base map's colours; undefined: not painted. */
export type Palette = Record<Tone, string | undefined>;
/**
 * Taken from the keys of the table, so a new row there becomes a tone without further typing.
 */
type Tone = keyof typeof LOOKS;

/** For each tone: its feature and element in the rules, the road map's colour, the terrain's. */
const LOOKS = {
  land: ['landscape.natural', 'geometry.fill', '#f6f4ef', '#eceee0'],
  built: ['landscape.man_made', 'geometry.fill', '#eeebe4', '#e4e4d6'],
  industry: ['landscape.man_made', 'geometry.fill', '#e9e6ea', '#e0dfdc'],
  campus: ['poi.school', 'geometry.fill', '#efe6d6', '#e8e1cc'],
  park: ['poi.park', 'geometry.fill', '#cde8c9', '#c3dfb6'],
  water: ['water', 'geometry.fill', '#a9d5e8', '#9fcfe0'],
  border: ['administrative.country', 'geometry.stroke', '#a89db5', '#a3988f'],
  rail: ['transit.line', 'geometry.fill', '#c9c6c9', '#c3c0b8'],
  highway: ['road.highway', 'geometry.fill', '#fbd78b', '#f8d084'],
  highwayEdge: ['road.highway', 'geometry.stroke', '#e3ab52', '#dba350'],
  arterial: ['road.arterial', 'geometry.fill', '#ffffff', '#fffef8'],
  arterialEdge: ['road.arterial', 'geometry.stroke', '#cfc9be', '#c6c3b1'],
  local: ['road.local', 'geometry.fill', '#ffffff', '#fffef8'],
  localEdge: ['road.local', 'geometry.stroke', '#dcd7cd', '#d0cebd'],
  countryName: ['administrative.country', 'labels.text.fill', '#4a4553', '#4a4553'],
  townName: ['administrative.locality', 'labels.text.fill', '#33373d', '#33373d'],
  quarterName: ['administrative.neighborhood', 'labels.text.fill', '#6b6f78', '#64685f'],
  placeName: ['poi', 'labels.text.fill', '#7a6a55', '#77684f'],
  parkName: ['poi.park', 'labels.text.fill', '#3f7a45', '#3f7340'],
  waterName: ['water', 'labels.text.fill', '#3b7f9c', '#37788f'],
  highwayName: ['road.highway', 'labels.text.fill', '#6d4f17', '#6d4f17'],
  arterialName: ['road.arterial', 'labels.text.fill', '#5c5f66', '#5c5f58'],
  localName: ['road.local', 'labels.text.fill', '#75777d', '#707268'],
  placeDot: ['poi', 'labels.icon', '#b39a76', '#b39a76'],
  halo: ['administrative', 'labels.text.stroke', '#ffffff', '#fbfbf2'],
  waterHalo: ['water', 'geometry.fill', '#a9d5e8', '#9fcfe0'],
} as const;

/** What must show on ground of nearly its own colour: towns, roads, borders. */
const EDGES: [edge: Tone, of: Tone, shade: number][] = [
  ['built', 'land', 0.03],
  ['industry', 'land', 0.05],
  ['highwayEdge', 'highway', 0.14],
  ['arterialEdge', 'arterial', 0.14],
  ['localEdge', 'local', 0.1],
  ['border', 'land', 0.3],
];

/** Small names that must be readable on their ground. */
const NAMES: [name: Tone, on: Tone][] = [
  ['localName', 'land'],
  ['parkName', 'park'],
  ['waterName', 'water'],
];

/**
 * Works in three passes: each tone gets its built-in colour and then the rules that cover it,
 * edges are parted from their ground, and small names are made readable. The later passes need
 * finished colours, so they cannot be merged into the first. A hidden tone stays undefined
 * throughout.
 */
export function paletteOf(styles: object[] = [], terrain = false): Palette {
  const palette = {} as Palette;
  for (const [tone, [feature, element, road, hills]] of Object.entries(LOOKS)) {
    let color: string | undefined = terrain ? hills : road;
    let hidden = false;
    for (const rule of styles as StyleRule[]) {
      // A rule must cover both the feature and the element; one for "road" with "geometry" reaches
      // highways and their edges but not their names.
      if (!covers(rule.featureType, feature) || !covers(rule.elementType, element)) continue;
      for (const styler of rule.stylers ?? []) {
        // A styler without a colour keeps the one found so far, so a rule may change visibility
        // alone.
        color = styler.color ?? color;
        // Any other value shows the tone again, so a later rule can bring back what an earlier one
        // hid.
        if (styler.visibility) hidden = styler.visibility === 'off';
      }
    }
    palette[tone as Tone] = hidden ? undefined : color;
  }
  for (const [edge, of, shade] of EDGES) {
    const [color, ground] = [palette[edge], palette[of]];
    // Without rules the built-in colours stay as they are. With them, an edge nearer than half its
    // shade is replaced: white on white differs by 0, below 0.07, and becomes #dbdbdb. No ground
    // in this list is itself an edge, so the order of the rows does not matter.
    if (color && ground && styles.length && contrast(color, ground) < shade / 2) {
      palette[edge] = darker(ground, shade);
    }
  }
  for (const [name, on] of NAMES) {
    const [color, ground] = [palette[name], palette[on]];
    // Names need far more difference than edges. One that falls short loses its own hue and takes
    // the ground's colour at half brightness.
    if (color && ground && contrast(color, ground) < 0.4) palette[name] = darker(ground, 0.5);
  }
  return palette;
}

/** "road" covers "road.highway"; "all", or nothing, covers everything. */
const covers = (rule: string | undefined, thing: string) =>
  !rule || rule === 'all' || thing === rule || thing.startsWith(`${rule}.`);

/**
 * Reads colours written as #rrggbb, two digits a channel, into values from 0 to 1.
 */
const channels = (color: string) =>
  [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16) / 255);

/**
 * The largest difference in a single channel, from 0 to 1, not a measure of perceived brightness:
 * #f5f5f5 and #c9c9c9 give 44 / 255, about 0.17.
 */
function contrast(a: string, b: string): number {
  const [from, to] = [channels(a), channels(b)];
  return Math.max(...from.map((value, i) => Math.abs(value - to[i])));
}

/**
 * Scales each channel down, so black stays black. Padding keeps two digits for values below 16,
 * without which the colour would be too short.
 */
function darker(color: string, by: number): string {
  const parts = channels(color).map((value) => Math.round(value * (1 - by) * 255));
  return `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`;
}
