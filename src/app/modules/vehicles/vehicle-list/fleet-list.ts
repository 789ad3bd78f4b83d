import {
  DestroyRef,
  Injectable,
  type WritableSignal,
  computed,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { EMPTY, type Observable, defaultIfEmpty, endWith, forkJoin, map, tap } from 'rxjs';

import type { PaginationResponse, VehicleRecord } from '../../../entity';
import { ApplicationMapManagerService, serverNow } from '../../../utils';
import { VehicleManagerService } from '../../backend/services';
import { type VehicleStatusKey, listStatus } from '../../tracker/vehicle-state';
import { afterCommands, latest } from '../../ui-components/latest/latest';
import { pageOrLast } from '../../ui-components/paged-list/paged-list';
import type { Pages } from '../../ui-components/pager/pager.component';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { ParkingFences } from './parking-fences';
import { vehicleMarker } from './vehicle-marker';

/** A vehicle on show. Following it live changes it in place: nothing else is drawn anew. */
export type FleetRow = WritableSignal<VehicleRecord>;

export type StatusFilter = VehicleStatusKey | 'all';

interface FleetPlace {
  page: number;
  searchText: string;
  status: StatusFilter;
}

interface Question {
  status: StatusFilter;
  /** Ends once they are known: the switches of the vehicles show them. */
  fences?: Observable<never>;
  /** The same vehicles once more: when it fails, the map still shows them. */
  keepsMap?: boolean;
}

type FleetPage = ReturnType<typeof pageOf> & { searchText: string };

const REFRESH_MS = 15 * 60_000;
const NOTHING: PaginationResponse<VehicleRecord> = { page: 0, records: [], totalRecords: 0 };

/** The page of vehicles that the home screen lists and the map beside it shows. */
@Injectable()
export class FleetList implements Pages {
  private readonly vehicles = inject(VehicleManagerService);
  private readonly map = inject(ApplicationMapManagerService);
  private readonly fences = inject(ParkingFences);

  /** What was asked for last. The next list begins there: its user may only have edited a vehicle. */
  readonly place = inject(VehicleMessageBrokerService).place<FleetPlace>({
    page: 0,
    searchText: '',
    status: 'all',
  });
  readonly pageSize = 100;
  /** What was searched for last. */
  readonly sought = signal('');

  /** On their own: a search may cut short the reading of the vehicles. */
  private readonly parking = latest(() => this.fences.getAllGeoFence());
  readonly answers = latest((question: Question) => this.fetch(question), afterCommands);
  readonly rows = computed(() => this.answers.value()?.rows ?? []);
  /** The last answer, also while the next one is under way. */
  readonly pages = linkedSignal<FleetPage | undefined, FleetPage | undefined>({
    source: this.answers.value,
    computation: (answer, last) => answer ?? last?.value,
  });
  readonly page = computed(() => this.pages()?.page ?? 1);
  readonly totalRecords = computed(() => this.pages()?.totalRecords ?? 0);

  constructor() {
    const timer = setInterval(() => this.refresh(), REFRESH_MS);
    inject(DestroyRef).onDestroy(() => {
      clearInterval(timer);
      this.map.clearMarkers();
    });
  }

  /** Reads the parking fences and the vehicles. */
  loadAsset(): void {
    this.answers.ask({ status: this.place().status, fences: this.parking.ask() });
  }

  /** The same after a vehicle was changed: until then the old ones stay. */
  reload(): void {
    const fences = this.parking.ask();
    this.answers.refresh({ status: this.place().status, fences, keepsMap: true });
  }

  /** Reads the page anew in the background. */
  refresh(): void {
    this.answers.refresh({ status: 'all', keepsMap: true });
  }

  searchVehicleAndDisplay(text: string): void {
    this.place.set({ page: 0, searchText: text.trim(), status: 'all' });
    this.answers.ask({ status: 'all' });
  }

  getPage(page: number): void {
    this.place.update((place) => ({ ...place, page: page - 1, status: 'all' }));
    this.loadAsset();
  }

  /** Reads the page anew: what counts is the state that its vehicles are in by then. */
  filterVehicle(status: StatusFilter): void {
    this.place.update((place) => ({ ...place, status }));
    this.answers.ask({ status, keepsMap: true });
  }

  private fetch({ status, fences = EMPTY, keepsMap }: Question): Observable<FleetPage> {
    const { page, searchText } = this.place();
    this.sought.set(searchText);
    const wanted = { page, pageSize: this.pageSize, searchText, searchParameter: {}, sort: {} };
    const vehicles = pageOrLast((request) => this.vehicles.fetchVehicleList(request), wanted).pipe(
      defaultIfEmpty(NOTHING),
      tap({
        next: (answer) => {
          this.place.update((place) => ({ ...place, status, page: answer.page }));
          this.showOnMap(answer.records);
        },
        error: () => keepsMap || this.answers.value() || this.map.clearMarkers(),
      }),
      map((answer) => ({ ...pageOf(answer, status), searchText })),
    );
    return forkJoin([fences.pipe(endWith(null)), vehicles]).pipe(map(([, answer]) => answer));
  }

  private showOnMap(vehicles: readonly VehicleRecord[]): void {
    this.map.clearMarkers();
    this.map.addMarkers(vehicles.map(vehicleMarker).filter((marker) => marker !== null));
  }
}

function pageOf(answer: PaginationResponse<VehicleRecord>, status: StatusFilter) {
  const isWanted = ({ ll }: VehicleRecord) => status === 'all' || listStatus(ll) === status;
  return {
    rows: answer.records.filter(isWanted).map((vehicle): FleetRow => signal(vehicle)),
    page: answer.page + 1,
    totalRecords: answer.totalRecords,
    refreshTime: serverNow(),
  };
}
