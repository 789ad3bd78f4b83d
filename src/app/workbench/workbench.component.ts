/*
 * Feeds the shared blocks with content that strains them: very long names, markup, empty values,
 * ten thousand rows, and requests that hang, stay empty or fail. The data is made by `trips` and
 * `route` from counters and fixed lists, so the same call gives the same rows each time. Most
 * fields are sample input for the template, while the methods answer its events with a toast, a
 * dialog or a delay. `showRows` on the window swaps the rows of the big table from outside.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { NEVER, type Observable, delay, of, throwError, timer } from 'rxjs';

import {
  CellDirective,
  type Choice,
  type Column,
  ConfirmDialogService,
  DataTableComponent,
  DateFieldComponent,
  FieldComponent,
  ListBoxComponent,
  LoadStateComponent,
  ModalComponent,
  MonthFieldComponent,
  PagerComponent,
  PhoneFieldComponent,
  type RouteArrivals,
  SearchSelectComponent,
  StepsComponent,
  SwitchDirective,
  TimeAgoDirective,
  TimeFieldComponent,
  UploadComponent,
  dataUrlOf,
  emptyToDash,
  inPages,
  latest,
} from '../modules/ui-components';
import { NotificationUtilService } from '../utils';
import { FormFilesComponent } from './form-files.component';

interface Trip {
  vehicle: string;
  from: string;
  to: string;
  km: number;
  topSpeedKmh: number;
  driver: string | null;
}

/**
 * Besides plain names there is one too long for a cell, one with a NUL, line breaks and leading
 * equals signs, and one that is markup and has to appear as text.
 */
const VEHICLES = [
  'School bus 4',
  'Dr. Lakshminarayanan Venkataraghavan’s second delivery truck, north depot',
  '\0=1+1;=2+2\n=3+3',
  '<img src=x onerror=alert(1)>',
  'Car 11',
];
const PLACES = [
  'Depot',
  'Lakeside Road 112, next to the old water works, Varelipur 122104',
  'Station',
];

/**
 * Row 5, for example, goes from Station to Depot, as the end point is the next place in a circle.
 * It has 18.6 km ((185 + 1) / 10), 95 km/h (30 + 65) and "Driver 5". Every fourth row, from row 0
 * on, has no driver. Distances stay within 0.1 and 9000 km, speeds within 30 and 99.
 */
function trips(count: number): Trip[] {
  return Array.from({ length: count }, (_, i) => ({
    vehicle: VEHICLES[i % VEHICLES.length],
    from: PLACES[i % 3],
    to: PLACES[(i + 1) % 3],
    km: Math.round(((i * 37) % 90_000) + 1) / 10,
    topSpeedKmh: 30 + ((i * 13) % 70),
    driver: i % 4 ? `Driver ${i % 17}` : null,
  }));
}

/**
 * Each status becomes one stop, and all stops share the route's name and title. Without a status
 * the route has no stops, as with 'Station' below.
 */
function route(routeName: string, ...statuses: string[]): RouteArrivals {
  // The title is HTML in a string, with its labels in bold and its lines parted by `<br>`.
  const title =
    '<b>Address:</b>Lakeside Road 112, Varelipur<br><b>ScheduledTime:</b>07:40<br><b>ArrivalTime:</b>NA';
  return { data: statuses.map((status) => ({ routeName, status, title })) };
}

@Component({
  selector: 'vk-workbench',
  imports: [
    CellDirective,
    DataTableComponent,
    DateFieldComponent,
    FieldComponent,
    FormFilesComponent,
    ListBoxComponent,
    LoadStateComponent,
    ModalComponent,
    MonthFieldComponent,
    PagerComponent,
    PhoneFieldComponent,
    ReactiveFormsModule,
    SearchSelectComponent,
    StepsComponent,
    SwitchDirective,
    TimeAgoDirective,
    TimeFieldComponent,
    UploadComponent,
  ],
  templateUrl: './workbench.component.html',
  styleUrl: './workbench.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkbenchComponent {
  private readonly toasts = inject(NotificationUtilService);
  private readonly dialogs = inject(ConfirmDialogService);

  /**
   * The three cases are a route with four different statuses, one with 48 stops, and one without
   * stops that carries `stateData` instead.
   */
  protected readonly arrivals = new Map([
    [9, route('Lake road', 'before', 'warning', 'after', 'inactive')],
    [12, route('Villages north of the lake', ...Array<string>(48).fill('before'))],
    [4, { ...route('Station'), stateData: { key: 'vehicles', data: { vehicleId: 7 } } }],
  ]);

  protected readonly columns: Column<Trip>[] = [
    { header: 'S No.', number: (_, index) => index + 1 },
    { header: 'Vehicle', text: ({ vehicle }) => vehicle },
    { header: 'Start Point', text: ({ from }) => from },
    { header: 'End Point', text: ({ to }) => to },
    { header: 'Driver', text: ({ driver }) => emptyToDash(driver) },
    { header: 'Distance', number: ({ km }) => km, digits: '1.2-2', unit: ' Km', missing: '----' },
    { header: 'Top speed (km/h)', number: ({ topSpeedKmh }) => topSpeedKmh },
    { header: 'Map' },
  ];
  /** More than a laptop is wide; the addresses are looked up. */
  protected readonly swipes: Column<Trip>[] = [
    { header: 'Sno.', number: (_, index) => index },
    { header: 'mobile', group: 'UserData', text: () => '+91-9810012345' },
    {
      header: 'email',
      group: 'UserData',
      text: () => 'lakshminarayanan.venkataraghavan@school.example',
    },
    { header: 'studentName', group: 'ApplicationData', text: ({ driver }) => driver },
    { header: 'Card UID', group: 'ApplicationData', text: () => '0004241610' },
    { header: 'IMEI Number', text: () => '356938035643809', press: () => this.tell('IMEI') },
    {
      header: 'Address',
      // Odd rows have their address at once, even rows an empty one.
      text: (_, index) => (index % 2 ? PLACES[1] : ''),
      // Row 2 ends at the depot, so its later text is "Near Depot", 800 ms after the subscription.
      later: ({ to }) => of(`Near ${to}`).pipe(delay(800)),
    },
    { header: 'Latitude', number: () => 28.419581 },
    { header: 'Longitude', number: () => 77.0412 },
    { header: 'Date', width: 64, text: () => 'Mar,05 2019' },
    ...['Class', 'Shared Vehicle', 'Shared Route'].map((header) => ({
      header,
      text: () => 'Villages north',
    })),
    { header: 'Status', wideOnly: true, text: () => 'Sent' },
  ];
  /**
   * A signal, because `showRows` replaces the rows while the table is on screen.
   */
  protected readonly rows = signal(trips(10_000));
  protected readonly fences = trips(23);

  /**
   * Months count from 0, so `from` is 1 December 2026, 9:30, and `until` is 23 December, 18:05.
   * `oldPhone` has a number without the country code that `phone` has.
   */
  protected readonly form = new FormGroup({
    from: new FormControl<Date | null>(new Date(2026, 11, 1, 9, 30)),
    to: new FormControl<Date | null>(null),
    until: new FormControl<Date | null>(new Date(2026, 11, 23, 18, 5)),
    month: new FormControl<Date | null>(null),
    clock: new FormControl('07:40'),
    phone: new FormControl('+91-9810012345'),
    oldPhone: new FormControl('011 2345 678'),
    route: new FormControl<number | null>(null),
    students: new FormControl<number[]>([]),
    shifts: new FormControl<number[]>([]),
  });
  /**
   * Labels count from 1 and values from 0: "Lake road 1" has the value 0. A chosen 0 must
   * therefore be told from the null of an empty `route` control.
   */
  protected readonly routes: Choice<number>[] = Array.from({ length: 10_000 }, (_, i) => ({
    label: `${['Lake road', 'Villages north of the lake, by the old water works', '<b>Hill</b>'][i % 3]} ${i + 1}`,
    value: i,
  }));
  /**
   * Neighbours fall into different groups, since the class changes with each entry: entry 5 is
   * "Imran Khan - 5 B - 1005" in group "5 B", entry 6 is in "6 B". The four groups get 15 students
   * each.
   */
  protected readonly students: Choice<number>[] = Array.from({ length: 60 }, (_, i) => ({
    label: `${['Asha Rao', 'Ravi Menon', 'Imran Khan'][i % 3]} - ${4 + (i % 4)} B - ${1000 + i}`,
    value: i,
    group: `${4 + (i % 4)} B`,
  }));
  protected readonly today = new Date();
  /**
   * Thirty spans of 24 hours, not a calendar month; across a clock change the time of day shifts.
   */
  protected readonly monthAgo = new Date(Date.now() - 30 * 86_400_000);

  /**
   * The first request never answers, the second completes without a value, not with an empty
   * array, and the third fails with an object that has a `summary`. These initializers may call
   * `asked` before the constructor runs because it uses nothing but its argument.
   */
  protected readonly states = [
    { name: 'Loading', list: this.asked(() => NEVER) },
    { name: 'Empty', list: this.asked(() => of<string[]>().pipe(delay(0))) },
    { name: 'Failed', list: this.asked(() => throwError(() => ({ summary: '403' }))) },
  ];
  private readonly page = signal(7);
  /**
   * 432 rows at 10 to a page make 44 pages, the last with 2 rows.
   */
  protected readonly pages = inPages(signal(trips(432)), 10, () => this.page);
  protected readonly isModalOpen = signal(false);

  constructor() {
    // For the measurements.
    Object.assign(window, { showRows: (count: number) => this.rows.set(trips(count)) });
  }

  /**
   * `kind` is itself the name of the service's method, so the two must be renamed together.
   */
  protected toast(kind: 'uiSuccess' | 'uiInfo' | 'uiWarn' | 'uiError'): void {
    this.toasts[kind]({
      summary: 'Vehicle updated',
      detail: 'School bus 4 (HR 26 AB 1234) has a new parking fence.',
    });
  }

  /**
   * Takes any text, not just file names: the IMEI column and `read` use it too.
   */
  protected tell(fileName: string): void {
    this.toasts.uiInfo({ summary: 'Chosen', detail: fileName });
  }

  protected read(file: File): void {
    // The length is that of the text made from the file, not the file's size in bytes.
    dataUrlOf(file).subscribe((text) => this.tell(`${file.name}: ${text.length} letters`));
  }

  protected refuse(control: SwitchDirective): void {
    // The switch is put back after 600 ms, as when a server refuses the change.
    setTimeout(() => control.revert(), 600);
  }

  protected confirm(): void {
    this.dialogs.confirm({
      title: 'Alert',
      content: 'Delete the vehicle "School bus 4 (HR 26 AB 1234)"? Its trips go with it.',
      style: 'danger',
      confirm: 'Delete',
      // A function, so the 1.5 seconds count from the moment it is run, not from the opening of
      // the dialog.
      run: () => timer(1500),
    });
  }

  /**
   * Asks at once, so a list is already under way when the template first reads it.
   */
  private asked(request: () => Observable<string[]>) {
    const list = latest(request);
    list.ask();
    return list;
  }
}
