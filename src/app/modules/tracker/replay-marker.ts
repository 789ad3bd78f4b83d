import { type Signal, effect, untracked } from '@angular/core';

import type { GeoMap } from '../../../platform/maps';
import type { GeoPoint, TripPoint } from '../../entity';
import { angleFromCoordinate } from './bearing';
import { VehiclePopup, vehicleLabel } from './overlays/vehicle-popup';
import { getLatLng } from './places';
import type { TripPlayer } from './trip-player';
import { movingStatus, vehicleIcon } from './vehicle-state';

/** Where a replay is shown. */
export interface ReplayStage {
  map: GeoMap;
  /** Plain text beside the vehicle; an empty one leaves the bubble out. */
  label: string;
  equipmentType?: string;
  /** The map's own vehicle, which makes room as long as the replay shows. */
  standIn?: VehiclePopup;
  /** Follows the vehicle with the map's view. */
  center?: (point: GeoPoint) => void;
}

/** Moves a vehicle over the map as the player replays its trip. Made by a screen; ends with it. */
export function replayMarker(player: TripPlayer, stage: Signal<ReplayStage | undefined>): void {
  let marker: VehiclePopup | undefined;

  effect((onCleanup) => {
    const shown = stage();
    const start = player.isShown() && untracked(player.point);
    if (!shown || !start) return;
    const { map, label, equipmentType, standIn } = shown;
    const icon = vehicleIcon(equipmentType, 'stopped');
    const name = label && vehicleLabel(label);
    const popup = new VehiclePopup(getLatLng(start), name, 0, icon);
    standIn?.setMap(null);
    popup.setMap(map);
    marker = popup;
    onCleanup(() => {
      marker = undefined;
      popup.setMap(null);
      standIn?.setMap(map);
    });
  });

  effect(() => {
    const point = player.point();
    if (!point || !marker || !player.isShown()) return;
    const next = player.points()[player.index() + 1];
    const icon = vehicleIcon(untracked(stage)?.equipmentType, movingStatus(point.speed));
    marker.setPosition(getLatLng(point), next && headingTo(point, next), icon);
    untracked(stage)?.center?.(point);
  });
}

function headingTo(from: TripPoint, to: TripPoint): number {
  const degrees = [from.latitude, from.longitude, to.latitude, to.longitude].map(Number);
  return angleFromCoordinate(...(degrees as [number, number, number, number]));
}
