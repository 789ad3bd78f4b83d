/*
 * Times what a map does with 500 overlays: showing them, clustering them, gliding one and
 * following it with the view. The steps share one map and run in order, each leaving it ready for
 * the next. The first two wait for a frame, so drawing counts too; the last two time a loop of
 * calls and divide by its steps.
 */
import { MapOverlay, MarkerClusterer, maps, type GeoMap, type LatLng } from '..';

/** As much to draw as a vehicle: a bubble with its name above a picture. */
class Vehicle extends MapOverlay {
  private readonly element = document.createElement('div');

  constructor(private position: LatLng) {
    super();
    this.element.style.cssText = 'position: absolute; width: 200px; height: 0';
    this.element.innerHTML =
      '<div>HR 26 AB 1234</div><img src="assets/images/icons/vehicle/car-x.png" alt="">';
  }

  getPosition(): LatLng {
    return this.position;
  }
  setPosition(position: LatLng): void {
    this.position = position;
    // Places the element at once, so the time of a gliding step includes the move.
    this.draw();
  }
  override onAdd(): void {
    this.getPanes().floatPane.append(this.element);
  }
  override onRemove(): void {
    this.element.remove();
  }
  override draw(): void {
    // Without a projection the value becomes "undefinedpx", which the browser ignores as no valid
    // length.
    const place = this.getProjection()?.fromLatLngToDivPixel(this.position);
    this.element.style.left = `${place?.x}px`;
    this.element.style.top = `${place?.y}px`;
  }
}

const STEPS = 2000;

/** Milliseconds that the map takes for what it does most. */
export async function measure(map: GeoMap): Promise<Record<string, number>> {
  const g = maps();
  // A grid of 25 by 20: vehicle 499 is at 28.35 + 24 × 0.006 = 28.494 and 76.95 + 0.19 = 77.14.
  const vehicles = Array.from(
    { length: 500 },
    (_, i) => new Vehicle(new g.LatLng(28.35 + (i % 25) * 0.006, 76.95 + Math.floor(i / 25) / 100)),
  );
  const shown = await time(async () => {
    for (const vehicle of vehicles) vehicle.setMap(map);
    await frame();
  });
  let clusterer: MarkerClusterer;
  const clustered = await time(async () => {
    clusterer = new MarkerClusterer(map, vehicles, { imagePath: '' });
    await frame();
  });
  // `time` has awaited the function that sets `clusterer`, hence the `!`. Clearing it lets `one`
  // glide without the other 499.
  clusterer!.clearMarkers();

  const [one] = vehicles;
  one.setMap(map);
  const gliding = await time(() => {
    for (let i = 0; i < STEPS; i++) one.setPosition(new g.LatLng(28.42 + i * 1e-6, 77.04));
  });
  const following = await time(() => {
    for (let i = 0; i < STEPS; i++) map.setCenter({ lat: 28.42 + i * 1e-5, lng: 77.04 });
  });
  one.setMap(null);
  return {
    '500 vehicles shown': shown,
    '500 vehicles clustered': clustered,
    'one step of a gliding vehicle': gliding / STEPS,
    'one step of the view that follows it': following / STEPS,
  };
}

/**
 * Takes plain functions as well as async ones; `await` on no promise goes on almost at once.
 */
async function time(run: () => Promise<void> | void): Promise<number> {
  const start = performance.now();
  await run();
  return performance.now() - start;
}

/** After the next frame has been drawn. */
const frame = () => new Promise<void>((done) => requestAnimationFrame(() => setTimeout(done)));
