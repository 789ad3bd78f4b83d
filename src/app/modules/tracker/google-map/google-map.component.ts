/*
 * Keeps a map in step with the component's inputs. Once the maps library is there, `makeMap`
 * creates the map and, for fences, a `FenceBoard`, and puts both into signals. Setting these wakes
 * the effects that were waiting for them, so inputs which arrived earlier are still drawn. From
 * then on a new center moves the map, a new stored fence goes to the board, and new vehicles or
 * paths replace the old ones. Changes to fences come back from the board through `geoUpdated`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  booleanAttribute,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';

import { type DrawnShape, type GeoMap, maps } from '../../../../platform/maps';
import type { GeoPoint, GeofenceOverlay, MapCenter, MapMarkerDTO } from '../../../entity';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';
import { mapsLoading } from '../maps-loading';
import { PlaceSearchDirective } from '../place-search.directive';
import { isPlace, toLatLng } from '../places';
import { VehicleTypeListService } from '../vehicle-type-list.service';
import { FenceBoard } from './fence-board';
import { prepareTemplate, vehicleMarker } from './vehicle-marker';

/** A map with vehicles and paths, or a board on which fences are drawn. */
@Component({
  selector: 'vk-google-map',
  imports: [LoadStateComponent, PlaceSearchDirective],
  template: `
    @if (geoMode()) {
      <input
        id="pac-input"
        class="form-control"
        shows="pin"
        placeholder="Enter a location"
        aria-label="Search for a place"
        [vkPlaceSearch]="map()"
      />
    }
    <vk-load-state failed="The map could not be loaded." [of]="loading" />
    <div #area [style.height.px]="height() || 450"></div>
  `,
  styleUrl: './google-map.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GoogleMapComponent {
  private readonly vehicleTypes = inject(VehicleTypeListService);

  readonly mapCenter = input.required<MapCenter>();
  readonly vehicles = input<readonly MapMarkerDTO[]>([]);
  readonly paths = input<readonly (readonly GeoPoint[])[]>([]);
  /** Fences can be drawn. Counts as it is when the map is made. */
  readonly geoMode = input(false, { transform: booleanAttribute });
  /** A stored fence to change. Another one takes the place of all that is drawn. */
  readonly geoOverlay = input<GeofenceOverlay>();
  /**
   * In pixels; none, or 0, gives 450.
   */
  readonly height = input<number>();
  /** The fences on the map after each change: live shapes, not copies. */
  readonly geoUpdated = output<DrawnShape[]>();

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  protected readonly map = signal<GeoMap | undefined>(undefined);
  private readonly board = signal<FenceBoard | undefined>(undefined);
  protected readonly loading = mapsLoading(() => this.makeMap());

  constructor() {
    effect(() => {
      const center = toLatLng(this.mapCenter());
      // The map is read untracked, so its creation doesn't run this effect again: `makeMap` has
      // set the center by then. A center that is no place leaves the view alone.
      if (isPlace(center)) untracked(this.map)?.setCenter(center);
    });
    effect(() => {
      // Both are read before the check, so the effect runs again whichever of them comes last.
      // Without a stored fence the drawn ones stay.
      const [board, stored] = [this.board(), this.geoOverlay()];
      // Drawing reports back through `geoUpdated` at once; untracked, signals that its listeners
      // read don't become triggers of this effect.
      if (stored) untracked(() => board?.drawBack(stored));
    });
    effect((onCleanup) => {
      const map = this.map();
      // `draw` reads the vehicles and paths inside this effect, so a change to either runs it
      // again. The cleanup comes before that run, and also when the component goes, so nothing is
      // drawn twice.
      if (map) onCleanup(this.draw(map));
    });
  }

  /**
   * Needs the rendered `area` element, as a required view child throws when read before the view
   * exists.
   */
  private makeMap(): void {
    const center = this.mapCenter();
    const map = new (maps().Map)(this.area().nativeElement, {
      center: toLatLng(center),
      zoom: center.zoom ?? 12,
      fullscreenControl: true,
      mapTypeControl: true,
      streetViewControl: false,
    });
    this.map.set(map);
    if (!this.geoMode()) return;
    // The board comes after the map is set, and only if `geoMode` holds at this moment.
    this.board.set(new FenceBoard(map, (shapes) => this.geoUpdated.emit(shapes)));
  }

  /** Returns what takes it all off again. */
  private draw(map: GeoMap): () => void {
    const overlays = [
      ...this.vehicles().flatMap((vehicle) => {
        const marker = vehicleMarker(vehicle, this.vehicleTypes);
        marker.setMap(map);
        if (!this.geoMode()) return [marker];
        // On a fence map each vehicle's info window is opened along with its marker, and is taken
        // off with it.
        const info = prepareTemplate(vehicle);
        info.open(map, marker);
        return [marker, info];
      }),
      ...this.paths().map((path) => pathLine(path, map)),
    ];
    return () => overlays.forEach((overlay) => overlay.setMap(null));
  }
}

/**
 * Draws a path with arrows along it in the order of its points. Points that are no place are
 * dropped, so the line runs straight from the one before to the one after.
 */
function pathLine(points: readonly GeoPoint[], map: GeoMap) {
  const { Polyline, SymbolPath } = maps();
  return new Polyline({
    map,
    path: points.map(toLatLng).filter(isPlace),
    geodesic: true,
    strokeColor: '#0093d8',
    strokeOpacity: 0.9,
    strokeWeight: 2,
    icons: [{ icon: { path: SymbolPath.FORWARD_OPEN_ARROW }, offset: '100%', repeat: '40px' }],
  });
}
