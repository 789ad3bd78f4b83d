/*
 * Shows drivers one page at a time, with an array in memory that answers as a server would: it
 * filters by the search text, cuts out the page and counts the matches. A removal goes through the
 * confirmation dialog and replaces that array. The table holds records cut from it earlier, so the
 * list has to be asked again before the change shows.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { delay, of, tap } from 'rxjs';

import type { Driver } from '../entity';
import {
  CellDirective,
  type Column,
  ConfirmDialogService,
  DataTableComponent,
  PagedListComponent,
  pagedList,
} from '../modules/ui-components';

/** How all lists are made of which the server sends one page at a time. */
@Component({
  selector: 'vk-sample-list',
  imports: [CellDirective, DataTableComponent, PagedListComponent],
  template: `
    <!-- A screen of its own begins with <h1 class="h2">. -->
    <h2>My Drivers</h2>
    <section class="vk-panel">
      <vk-paged-list search empty="No driver found" [of]="drivers">
        <vk-data-table name="Drivers" [columns]="columns" [rows]="drivers.rows()">
          <ng-template vkCell="Options" let-driver>
            <button type="button" class="btn btn-sm btn-light" (click)="removeDriver(driver)">
              <i class="fa fa-trash" aria-hidden="true"></i> Remove
            </button>
          </ng-template>
        </vk-data-table>
      </vk-paged-list>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SampleListComponent {
  private readonly dialogs = inject(ConfirmDialogService);

  protected readonly columns: Column<Driver>[] = [
    { header: 'Driver Name', text: ({ name }) => name },
    { header: 'RFID', text: ({ rfid }) => rfid },
    { header: 'Options', align: 'end' },
  ];
  // In the place of the requests of a REST client.
  private stored: Driver[] = Array.from({ length: 34 }, (_, i) => ({
    name: `${['Anil', 'Sunita', 'Imran'][i % 3]} ${i + 1}`,
    rfid: `00042416${10 + i}`,
  }));
  protected readonly drivers = pagedList(({ page, pageSize, searchText }) => {
    // The search heeds case: "anil" doesn't find "Anil 1". A driver without a name matches
    // nothing.
    const found = this.stored.filter(({ name }) => name?.includes(searchText));
    // `page` counts from 0 here. With 34 matches and a `pageSize` of 10, page 3 cuts from 30 to 40
    // and gets the last 4.
    const records = found.slice(page * pageSize, (page + 1) * pageSize);
    // The total counts all matches, not the records of this page.
    return of({ page, records, totalRecords: found.length }).pipe(delay(600));
  });

  constructor() {
    this.drivers.getPage(1);
  }

  protected removeDriver(driver: Driver): void {
    this.dialogs.confirmRemoval({
      content: `${driver.name} can't drive any more.`,
      // `tap` drops the driver before the answer reaches its subscriber, so a reload that follows
      // the answer reads the shorter array.
      remove: () =>
        of(null).pipe(
          delay(600),
          tap(() => this.drop(driver)),
        ),
      reload: () => this.drivers.clearSearch(),
      removed: 'Driver removed',
    });
  }

  private drop(driver: Driver): void {
    // Compares by identity. It works because `slice` hands out the very objects of `stored`; a
    // copy of a driver would remove nothing.
    this.stored = this.stored.filter((other) => other !== driver);
  }
}
