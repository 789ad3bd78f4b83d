/*
 * Keeps a fixed table of marker kinds, each with a picture name, a label and a number, and finds
 * an entry by that number.
 */
import { Injectable } from '@angular/core';

/** What a map marker stands for. */
export enum Vehicle {
  /**
   * The others count on from here, up to 6 for `Marker`: one put in between would shift all that
   * follow.
   */
  Car = 1,
  Jeep,
  Bus,
  Truck,
  Bike,
  Marker,
}

export interface VehicleType {
  /** Base name of its picture. */
  type: string;
  label: string;
  alias: Vehicle;
}

@Injectable({ providedIn: 'root' })
export class VehicleTypeListService {
  readonly vehicleTypes: readonly VehicleType[] = [
    { type: 'car', label: 'Car', alias: Vehicle.Car },
    { type: 'bike', label: 'bike', alias: Vehicle.Bike },
    { type: 'truck', label: 'truck', alias: Vehicle.Truck },
    { type: 'bus', label: 'Bus', alias: Vehicle.Bus },
    { type: 'jeep', label: 'jeep', alias: Vehicle.Jeep },
    { type: 'red-pin', label: 'marker', alias: Vehicle.Marker },
  ];

  getVehicle(alias?: number): VehicleType | null {
    // No number, or one that isn't in the table, gives null.
    return this.vehicleTypes.find((vehicle) => vehicle.alias === alias) ?? null;
  }
}
