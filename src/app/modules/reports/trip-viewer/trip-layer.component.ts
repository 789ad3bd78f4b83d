import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  computed,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { forkJoin, from, map, of, switchMap, tap } from 'rxjs';

import { environment } from '../../../../environments/environment';
import { loadMaps } from '../../../../platform/maps';
import type { EpochMs, TripReportRow, TripWindowRequest } from '../../../entity';
import { closedByBack } from '../../../utils';
import { ApplicationBackendService, ReportsManagerService } from '../../backend/services';
import {
  ReplayControlsComponent,
  TripMapComponent,
  TripPlayer,
  isPlace,
  replayMarker,
  toLatLng,
} from '../../tracker';
import { LayerDirective, LoadStateComponent, latest } from '../../ui-components';
import { TripSummaryComponent } from './trip-summary.component';

/** A trip of a report: where its positions are, and how the map shows it. */
export interface ShownTrip extends TripWindowRequest {
  equipmentType?: string;
  /** Beside the vehicle. */
  label?: string;
  /** Says on the map where the trip went. */
  summary?: TripReportRow;
  /** One colour on the usual map, whatever the speed. */
  isPlain?: boolean;
}

/** One trip of a report over the whole window, drawn and replayed. */
@Component({
  selector: 'vk-trip-layer',
  imports: [
    LayerDirective,
    LoadStateComponent,
    ReplayControlsComponent,
    TripMapComponent,
    TripSummaryComponent,
  ],
  templateUrl: './trip-layer.component.html',
  styleUrl: './trip-layer.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripLayerComponent implements OnInit {
  private readonly reports = inject(ReportsManagerService);
  private readonly backend = inject(ApplicationBackendService);

  readonly trip = input.required<ShownTrip>();
  /** Whether the view follows the vehicle; the next trip keeps it. */
  readonly autoZoom = model(true);
  readonly closed = output<void>();

  protected readonly player = new TripPlayer();
  protected readonly close = closedByBack(() => this.closed.emit());
  protected readonly localTime = (time: EpochMs) =>
    time ? new Date(time).toLocaleString() : '----';
  private readonly tripMap = viewChild(TripMapComponent);

  /** The trip's positions, with all that it takes to draw them. */
  protected readonly drawn = latest((trip: ShownTrip) =>
    this.reports.fetchNearestdetails(trip).pipe(
      switchMap((trace) => {
        const data = trace.data.filter((point) => isPlace(toLatLng(point)));
        if (!data.length) return of(null);
        const styles = trip.isPlain ? of(undefined) : this.backend.fetchMapStyles();
        return forkJoin([styles, from(loadMaps(environment.maps))]).pipe(
          map(([rules]) => ({ ...trace, data, styles: Array.isArray(rules) ? rules : undefined })),
        );
      }),
      tap((trace) => this.player.load(trace?.data ?? [])),
    ),
  );

  constructor() {
    replayMarker(
      this.player,
      computed(() => this.tripMap()?.stage()),
    );
    inject(DestroyRef).onDestroy(() => this.player.stop());
  }

  ngOnInit(): void {
    this.drawn.ask(this.trip());
  }
}
