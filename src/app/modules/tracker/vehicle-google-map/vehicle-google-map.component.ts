/*
 * Builds the fleet map once the maps platform is there and keeps its vehicles in step with the map
 * manager's list. Marker lists and map builds both end in `plotSoon`, so either may come first:
 * `plot` draws only when there is a map, from the latest list. Overlays are kept by vehicle id and
 * reused from one plot to the next, while the clusterer is made anew each time. `isAutoZoom`
 * decides whether new centres and new lists may move the view.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  effect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import mapStyles from '../../../../assets/stub/config/map-styles.json';
import { environment } from '../../../../environments/environment';
import { type GeoMap, type LatLng, MarkerClusterer } from '../../../../platform/maps';
import type { MapCenter, MapMarkerDTO } from '../../../entity';
import { ApplicationMapManagerService } from '../../../utils';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';
import { FollowingView } from '../following-view';
import { addMapButtons } from '../map-buttons';
import { type VehiclePopup, vehicleLabel } from '../overlays/vehicle-popup';
import { findPhone, phoneMarker } from '../phone';
import { mapsLoading } from '../maps-loading';
import { getLatLng, isPlace, toLatLng } from '../places';
import { createPopup, generateMap, getCarName } from '../vehicle-map';
import { movingStatus, vehicleIcon } from '../vehicle-state';

const FRAME_MS = 16;

/** The fleet map: all vehicles that the map manager holds, near ones gathered. */
@Component({
  selector: 'vk-vehicle-google-map',
  imports: [LoadStateComponent],
  template: `
    <vk-load-state failed="The map could not be loaded." [of]="loading" />
    <div #place></div>
  `,
  styles: ':host, div { display: block; height: 100%; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.height.px]': 'height()' },
})
export class VehicleGoogleMapComponent {
  private readonly mapManager = inject(ApplicationMapManagerService);

  /** In pixels; without one the map is as tall as the element around it. */
  readonly height = input<number>();
  readonly mapCenter = input<MapCenter>();
  readonly onClick = output<{ latLng: LatLng }>();

  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  protected readonly loading = mapsLoading(() => this.buildMap());
  private map?: GeoMap;
  private view?: FollowingView;
  private isAutoZoom = true;
  private markers: readonly MapMarkerDTO[] = [];
  private overlays = new Map<string, VehiclePopup>();
  private clusters?: MarkerClusterer;
  private nextPlot?: ReturnType<typeof setTimeout>;

  constructor() {
    // `view` and `isAutoZoom` are plain fields, so changing them does not run this again; only a
    // new centre does. One that comes before the map is not lost, as `buildMap` opens the map on
    // it.
    effect(() => {
      const center = this.mapCenter();
      if (center && this.isAutoZoom) this.view?.center(center);
    });
    this.mapManager
      .getMapMarkers()
      .pipe(takeUntilDestroyed())
      .subscribe((markers) => {
        this.markers = markers;
        this.plotSoon();
      });
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.nextPlot);
      this.clearMap();
      // A position that `findPhone` delivers after this no longer matches its map and is dropped.
      this.map = undefined;
    });
  }

  /**
   * Runs for the first map and again for each reset. The overlays outlive a reset: the next plot
   * updates them and hands them to a clusterer on the new map.
   */
  private buildMap(): void {
    this.clearMap();
    this.isAutoZoom = true;
    const area = document.createElement('div');
    area.className = 'real-map-div';
    area.style.height = '100%';
    // Takes the former map's element out of the page, so that a reset starts in an empty one.
    this.place().nativeElement.replaceChildren(area);

    const options = { center: this.mapCenter(), zoom: 8 };
    const map = generateMap(area, options, mapStyles.data);
    map.setOptions({ minZoom: 3, maxZoom: 18 });
    map.addListener('click', (event) => this.onClick.emit(event));
    addMapButtons(map, {
      isAutoZoom: true,
      autoZoom: (on) => {
        this.isAutoZoom = on;
        this.view?.rest();
      },
      resetMap: () => this.buildMap(),
    });
    this.map = map;
    this.view = new FollowingView(map);
    // A list that arrived before the map was kept in `markers` but not drawn, and after a reset no
    // new list need come.
    this.plotSoon();
    findPhone((position) => {
      // The answer may take long; by then a reset may have put another map in place, which asks
      // for itself.
      if (this.map === map) phoneMarker(map, position);
    });
  }

  private clearMap(): void {
    this.clusters?.unbindAll();
    this.clusters?.clearMarkers();
  }

  /** A list arrives in several steps, empty ones among them: only the last one is drawn. */
  private plotSoon(): void {
    // A pending timer is kept, not restarted, so a steady stream of lists cannot put off the
    // drawing.
    this.nextPlot ??= setTimeout(() => this.plot(), FRAME_MS);
  }

  private plot(): void {
    // Must come before any return: while this is set, `plotSoon` starts no timer.
    this.nextPlot = undefined;
    const { map } = this;
    if (!map) return;
    const markers = this.markers.filter((marker) => isPlace(toLatLng(marker)));
    const old = this.overlays;
    // The count and the ids must both agree: after vehicles 1 and 2, a list of 1 and 3 is another
    // fleet and is fitted again, even if `isChosen` is set.
    const isSameFleet = markers.length === old.size && markers.every(({ id }) => old.has(`${id}`));
    if (this.isAutoZoom && !(isSameFleet && this.view!.isChosen)) this.view!.fit(markers);

    this.overlays = new Map();
    for (const marker of markers) {
      const key = String(marker.id);
      // Looks in the new map first, so that an id listed twice gets one overlay, which shows the
      // later entry.
      const known = this.overlays.get(key) ?? old.get(key);
      if (known) this.update(known, marker);
      this.overlays.set(key, known ?? createPopup(marker));
    }
    // Runs once the new map is complete; what is only in the old one belongs to vehicles no longer
    // listed or without a usable position.
    for (const [key, overlay] of old) if (!this.overlays.has(key)) overlay.setMap(null);
    // The new clusters take over without any vehicle leaving the map.
    this.clusters?.unbindAll();
    this.clusters = new MarkerClusterer(map, [...this.overlays.values()], {
      imagePath: environment.maps.clusterPictures,
    });
  }

  private update(overlay: VehiclePopup, marker: MapMarkerDTO): void {
    const { speedKPH, timestamp, equipmentType } = marker;
    const icon =
      // Time 0 marks a vehicle that is followed: from its second position on only speed counts.
      timestamp === 0
        ? vehicleIcon(equipmentType, movingStatus(speedKPH))
        : getCarName(speedKPH, timestamp, equipmentType);
    overlay.setLabel(vehicleLabel(marker.label));
    overlay.setPosition(getLatLng(marker), marker.course, icon);
  }
}
