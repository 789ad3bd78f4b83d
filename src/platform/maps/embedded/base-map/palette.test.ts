/*
 * Runs a small set of grey rules through the palette and checks both the inheritance of colours
 * and the corrections made after it.
 */
import { paletteOf } from './palette';

it('follows colour rules from the general to the special, and keeps towns, roads and names visible', () => {
  const palette = paletteOf([
    { elementType: 'geometry', stylers: [{ color: '#f5f5f5' }] },
    { elementType: 'labels.icon', stylers: [{ visibility: 'off' }] },
    { featureType: 'road', elementType: 'geometry', stylers: [{ color: '#ffffff' }] },
    { featureType: 'road.highway', elementType: 'geometry', stylers: [{ color: '#dadada' }] },
    { featureType: 'water', elementType: 'geometry', stylers: [{ color: '#c9c9c9' }] },
    { featureType: 'water', elementType: 'labels.text.fill', stylers: [{ color: '#9e9e9e' }] },
  ]);
  expect(palette).toMatchObject({
    land: '#f5f5f5',
    water: '#c9c9c9',
    highway: '#dadada',
    arterial: '#ffffff',
    placeDot: undefined,
  });
  // One rule gives road and edge the same white, so the edge must have been darkened.
  expect(palette.arterialEdge).not.toBe(palette.arterial);
  expect(palette.border).not.toBe(palette.land);
  expect(palette.built).not.toBe(palette.land);
  // The grey asked for is too close to the water, so half of 201 is used: 101, or 65 in
  // hexadecimal.
  expect(palette.waterName).toBe('#656565');
});
