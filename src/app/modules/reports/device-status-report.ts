/*
 * Looks up a device by its IMEI and shows the last record of it as a column of read-only fields.
 * The number comes from a handed-over state or from typing, and search sends whatever the field
 * holds at that moment. The answer lands in log, whose state decides between the loading sign, the
 * record, a failure with a retry, and the note that there is no data. A search runs once on
 * construction, so a handed-over number is looked up without a click.
 */
import { formatNumber } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';

import type { DeviceLogRecord, StateHandOver } from '../../entity';
import { knotsToKmh } from '../../utils';
import { StateDataResolverService } from '../../utils/view-state';
import { ReportsManagerService } from '../backend/services';
import { LoadStateComponent, emptyToDash, latest } from '../ui-components';
import { TIME_AND_DAY, timeText } from './frame';

/**
 * Each entry pairs a label with the way to read its value, in the order shown. A value may be
 * undefined, which the template turns into an empty field: a valid that is neither true nor false
 * finds no word in the status table. Speeds are converted, rounded down and then given two
 * decimals, so 10 knots, or 18.52 km/h, reads 18.00; a speed that is not a number reads 0.00.
 */
const LINES: [label: string, text: (log: DeviceLogRecord) => unknown][] = [
  ['IMEI Number', ({ imei }) => imei],
  ['Direction', ({ course }) => course],
  ['Data Actual Time', (log) => emptyToDash(timeText(log.dataActualTime, TIME_AND_DAY))],
  ['Data Received Time', (log) => emptyToDash(timeText(log.dataReceivedTime, TIME_AND_DAY))],
  ['Ignition', ({ ignition }) => ignition],
  ['Latitude', ({ latitude }) => latitude],
  ['Longitude', ({ longitude }) => longitude],
  ['Power', ({ power }) => power],
  ['Satellite', ({ satellite }) => satellite],
  [
    'Speed (Km/hr)',
    ({ speed }) => formatNumber(Math.floor(knotsToKmh(speed)) || 0, 'en-US', '1.2-2'),
  ],
  ['Status', ({ valid }) => ({ true: 'Valid', false: 'Invalid' })[String(valid)]],
  ['Protocol', ({ protocol }) => protocol],
];

/** The last packet that a device sent. A link from elsewhere may name the device. */
@Component({
  selector: 'vk-device-status-report',
  imports: [LoadStateComponent],
  template: `
    @if (log.state() === 'loading') {
      <vk-load-state [of]="log" />
    } @else {
      <div class="input-group">
        <input
          #imei
          type="text"
          class="form-control"
          placeholder="IMEI Number"
          aria-label="IMEI Number"
          [value]="searchImeiNumber()"
          (input)="searchImeiNumber.set(imei.value.replace(/\\s/g, ''))"
        />
        <button
          type="button"
          class="btn btn-primary"
          [disabled]="!isValidImei()"
          (click)="search()"
        >
          <i class="fa fa-search" aria-hidden="true"></i> Search
        </button>
      </div>
      @if (log.value(); as record) {
        <div class="record">
          @for (line of lines; track line) {
            <label>
              {{ line[0] }}
              <input type="text" readonly class="form-control" [value]="line[1](record) ?? ''" />
            </label>
          }
          <label class="packet">
            Received Data
            <textarea readonly class="form-control" rows="10" cols="120">{{
              record.receivedData
            }}</textarea>
          </label>
        </div>
      } @else if (log.isUnanswered()) {
        <vk-load-state failed="The device could not be loaded." [of]="attempt" />
      } @else {
        <h2 class="report-note">No Data available</h2>
      }
    }
  `,
  styleUrl: './device-status-report.scss',
  host: { class: 'vk-panel' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceStatusReportComponent {
  private readonly client = inject(ReportsManagerService);

  protected readonly lines = LINES;
  /**
   * The helper calls inject, so it has to run here, while the component is being constructed.
   */
  protected readonly searchImeiNumber = signal(linkedImei());
  /**
   * Tests the length alone, 15 to 17 characters of whatever kind, and governs just the button: the
   * search made on construction does not ask it.
   */
  protected readonly isValidImei = computed(() => /^.{15,17}$/s.test(this.searchImeiNumber()));
  /**
   * An answer without a record becomes null, which is how a device with no data differs from a
   * request that got no answer.
   */
  protected readonly log = latest((imei: string) =>
    this.client.fetchDeviceStatusReport({ imei }).pipe(map((answer) => answer?.record ?? null)),
  );
  /** Another IMEI may stand in the field by then. */
  protected readonly attempt = { state: this.log.state, retry: () => this.search() };

  constructor() {
    // Runs after the fields are set up, so the number and log are both ready.
    this.search();
  }

  protected search(): void {
    const imei = this.searchImeiNumber();
    // With an empty field, nothing is requested and an earlier result is cleared.
    if (imei) this.log.ask(imei);
    else this.log.clear();
  }
}

/** What was handed over for another report is no IMEI. */
function linkedImei(): string {
  // The state is shared with other reports, so the key has to be checked before the data is used.
  const handedOver = inject(StateDataResolverService).getCurrentStateData();
  const { key, data } = (handedOver ?? {}) as Partial<StateHandOver>;
  // Text is forced because the data may be of another type; null or undefined gives an empty
  // string instead of the word.
  return key === 'device-status-report' ? String(data ?? '') : '';
}
