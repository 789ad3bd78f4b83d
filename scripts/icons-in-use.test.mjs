/*
 * Tests the two pure steps of trimming the icon font, finding names in a text and cutting the
 * styles down to them, on a short style sheet and without a build.
 */
import { describe, expect, it } from 'vitest';

import { iconNames, keepIcons } from './icons-in-use.mjs';

const STYLES =
  '.fa,.fas{font-weight:900}.fa-bell{--fa:"\\f0f3"}.fa-car,.fa-automobile{--fa:"\\f1b9"}' +
  '@media(min-width:9px){.fa-spin{animation-name:fa-spin}}' +
  '@keyframes fa-spin{0%{left:0}to{left:1px}}@keyframes fa-beat{0%{left:0}to{left:1px}}' +
  '.fa.fa-clock-o{font-weight:400;--fa:"\\f017"}.btn{color:red}';

describe('icons of a finished build', () => {
  it('stay when a script, a page or a file of data names them', () => {
    // `--fa-width` is no icon name, as a hyphen stands before it; counted as one, it would stop
    // the build as unknown.
    const names = iconNames('{"icon":"fa-car"} <i class="fa fa-clock-o fa-spin"> var(--fa-width)');

    // `fa-automobile` goes although its rule stays for `fa-car`. `fa-spin` is kept but adds no
    // character, having no code.
    expect(keepIcons(STYLES, names)).toEqual({
      css:
        '.fa,.fas{font-weight:900}.fa-car{--fa:"\\f1b9"}' +
        '@media(min-width:9px){.fa-spin{animation-name:fa-spin}}' +
        '@keyframes fa-spin{0%{left:0}to{left:1px}}' +
        '.fa.fa-clock-o{font-weight:400;--fa:"\\f017"}.btn{color:red}',
      characters: '\uf1b9\uf017',
    });
  });

  it.each([
    { text: "'fa-bel'", why: 'no fa-bel' },
    { text: "'fa-' + name", why: 'Write icon names in full' },
    { text: '`fa-battery-${level}`', why: 'Write icon names in full' },
  ])('stop the build at $text', ({ text, why }) => {
    expect(() => keepIcons(STYLES, iconNames(text))).toThrow(why);
  });
});
