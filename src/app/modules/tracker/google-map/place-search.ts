import { Autocomplete, type GeoMap, Marker, type Place } from '../../../../platform/maps';

/** Moves the map to the place that the user picks. `notFound` hears of a place without a position. */
export function searchPlaces(
  box: HTMLInputElement,
  map: GeoMap,
  notFound: (place: Place) => void,
): void {
  const marker = new Marker({ map, anchorPoint: { x: 0, y: -29 } });
  const search = new Autocomplete(box);
  search.bindTo('bounds', map);
  search.addListener('place_changed', () => {
    marker.setVisible(false);
    const place = search.getPlace();
    if (!place.geometry) {
      notFound(place);
      return;
    }
    const { location, viewport } = place.geometry;
    if (viewport) {
      map.fitBounds(viewport);
    } else {
      map.setCenter(location);
      map.setZoom(17);
    }
    marker.setPosition(location);
    marker.setVisible(true);
  });
}
