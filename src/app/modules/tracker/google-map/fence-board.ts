/*
 * Lets a user draw, select, reshape and delete fences on a map, and reports the visible ones
 * through a callback. Drawn and stored shapes take the same way in: they are listed, listened to
 * and selected. One shape at a time is the selected one, which the delete button acts on. The
 * reports hold the live map objects, so a receiver sees later changes in them as well.
 */
import { type DrawnShape, type GeoMap, ShapeDrawing, maps } from '../../../../platform/maps';
import type { GeofenceOverlay } from '../../../entity';

const LOOKS = {
  fillColor: '#a0d7e2',
  fillOpacity: 0.7,
  strokeWeight: 1,
  clickable: true,
  editable: true,
  draggable: true,
};
const IN_FRONT = { zIndex: 1 };

/** Draws fences on a map. `changed` hears of the visible ones after each change to any of them. */
export class FenceBoard {
  private shapes: DrawnShape[] = [];
  private selected?: DrawnShape['overlay'];
  /**
   * Set up before the constructor's body runs, and already in need of `maps()`: a board can be
   * made only once the maps library has loaded.
   */
  private readonly drawing = new ShapeDrawing({
    position: maps().ControlPosition.TOP_CENTER,
    modes: ['circle', 'polygon', 'rectangle'],
    shape: LOOKS,
    circle: IN_FRONT,
  });

  constructor(
    private readonly map: GeoMap,
    private readonly changed: (shapes: DrawnShape[]) => void,
  ) {
    map.controls[maps().ControlPosition.BOTTOM_CENTER].push(
      deleteButton(() => this.deleteSelectedShape()),
    );
    this.drawing.addListener('complete', (shape: DrawnShape) => this.add(shape));
    this.drawing.setMap(map);
  }

  /** Takes the place of all that is drawn. */
  drawBack(stored: GeofenceOverlay): void {
    this.shapes.forEach(({ overlay }) => overlay.setMap(null));
    this.shapes = [];
    const shape = makeShape(stored, this.map);
    if (!shape) {
      console.warn('err form map');
      return;
    }
    // Starts empty and grows by each point, so the view ends up around the whole shape.
    const bounds = new (maps().LatLngBounds)();
    for (const point of extentOf(shape)) bounds.extend(point);
    this.map.fitBounds(bounds);
    this.add(shape);
    // A finger can't drag them before it has tapped the shape.
    if (matchMedia('(pointer: coarse)').matches) shape.overlay.setEditable(false);
  }

  private add(shape: DrawnShape): void {
    this.shapes.push(shape);
    this.drawing.setMode(null);
    shape.overlay.addListener('click', () => this.select(shape.overlay));
    this.follow(shape);
    this.select(shape.overlay);
  }

  /**
   * Passes a shape's own edit events on as reports. One drag can fire many of them, so `changed`
   * must bear being called in quick succession.
   */
  private follow({ type, overlay }: DrawnShape): void {
    const events = {
      circle: ['dragend', 'center_changed', 'radius_changed'],
      rectangle: ['dragend', 'bounds_changed'],
      polygon: ['dragend'],
    }[type];
    const tell = () => this.pushGeoChanges();
    for (const event of events) overlay.addListener(event, tell);
    if (type !== 'polygon') return;
    // A polygon tells of added, moved and removed corners through its path, not through itself.
    for (const event of ['insert_at', 'set_at', 'remove_at']) {
      overlay.getPath().addListener(event, tell);
    }
  }

  /** Only the selected shape has handles. */
  private select(shape: DrawnShape['overlay']): void {
    // Off first, then on: when the selected shape is clicked again, both calls hit the same
    // object, and the other order would leave it without handles.
    this.selected?.setEditable(false);
    this.selected = shape;
    shape.setEditable(true);
    this.pushGeoChanges();
  }

  private deleteSelectedShape(): void {
    if (!this.selected) return;
    // The shape is only hidden and stays in `shapes`; the filter in `pushGeoChanges` is what
    // leaves it out of the reports.
    this.selected.setVisible(false);
    this.pushGeoChanges();
  }

  private pushGeoChanges(): void {
    this.changed(this.shapes.filter(({ overlay }) => overlay.getVisible()));
  }
}

/**
 * Builds a shape only if the stored fence has what its type needs: a circle takes its center from
 * the first entry of `paths`, a rectangle needs `bounds`, a polygon at least one point. Anything
 * else gives undefined, and `drawBack` then draws nothing.
 */
function makeShape(stored: GeofenceOverlay, map: GeoMap): DrawnShape | undefined {
  const { Circle, Polygon, Rectangle } = maps();
  const { type, paths, radius = 0, bounds } = stored;
  const looks = { ...LOOKS, ...IN_FRONT, map };
  if (type === 'circle' && paths?.length) {
    return { type, overlay: new Circle({ ...looks, center: paths[0], radius }) };
  }
  if (type === 'rectangle' && bounds) {
    return { type, overlay: new Rectangle({ ...looks, bounds }) };
  }
  if (type === 'polygon' && paths?.length) {
    return { type, overlay: new Polygon({ ...looks, paths }) };
  }
  return undefined;
}

/** Points between which a shape lies. */
function extentOf({ type, overlay }: DrawnShape) {
  switch (type) {
    case 'circle': {
      const center = overlay.getCenter();
      const radius = overlay.getRadius();
      // Two opposite corners, south-west and north-east, are enough to span the circle's box.
      return [nextCoords(center, -radius), nextCoords(center, radius)];
    }
    case 'rectangle':
      return [overlay.getBounds().getNorthEast(), overlay.getBounds().getSouthWest()];
    case 'polygon': {
      const path = overlay.getPath();
      return Array.from({ length: path.getLength() }, (_, i) => path.getAt(i));
    }
  }
}

/** A point so many metres north, and as many east. */
function nextCoords(
  from: { lat(): number; lng(): number },
  distanceM: number,
): { lat: number; lng: number } {
  // Degrees of longitude shrink away from the equator, hence the division by the cosine below. For
  // 1000 m at latitude 60, this gives 0.0089 degrees north and about 0.019 east; a negative
  // distance leads south and west.
  const degrees = distanceM * 0.0000089;
  return {
    lat: from.lat() + degrees,
    lng: from.lng() + degrees / Math.cos(from.lat() * 0.018),
  };
}

function deleteButton(press: () => void): HTMLButtonElement {
  const button = document.createElement('button');
  // Without this type, a click would submit a form that the map stands in.
  button.type = 'button';
  button.className = 'map-button';
  button.textContent = 'Delete selected fence';
  button.title = 'Select to delete the fence';
  button.addEventListener('click', press);
  return button;
}
