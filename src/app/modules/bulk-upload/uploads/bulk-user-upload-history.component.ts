import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  inject,
  input,
  output,
} from '@angular/core';
import { type Observable, defaultIfEmpty, forkJoin, map, of } from 'rxjs';

import type { UserUploadRecord } from '../../../entity';
import { UserManagementService } from '../../backend/services';
import { type Column, DataTableComponent, LoadStateComponent, latest } from '../../ui-components';

/** Which rows of an uploaded file: all, the registered or the refused ones. */
export type RecordType = 'all' | 'success' | 'failed';

type Bean = NonNullable<UserUploadRecord['userBean']>;

const user = (header: 'mobile' | 'userName' | 'email'): Column<UserUploadRecord> => ({
  header,
  group: 'UserData',
  text: ({ userBean }) => userBean?.[header],
});
const data = (
  header: keyof NonNullable<Bean['applicationData']>,
  group = 'ApplicationData',
): Column<UserUploadRecord> => ({
  header,
  group,
  text: ({ userBean }) => userBean?.applicationData?.[header],
});

/** What became of each row of an uploaded file of users. */
@Component({
  selector: 'vk-bulk-user-upload-history',
  imports: [DataTableComponent, LoadStateComponent],
  template: `
    <button
      type="button"
      class="btn btn-sm btn-light mb-3"
      aria-label="Back"
      (click)="showRecords.emit(false)"
    >
      <i class="fa fa-arrow-left" aria-hidden="true"></i>
    </button>
    @if (records.state() === 'loading' || records.state() === 'failed') {
      <vk-load-state failed="The records could not be loaded." [of]="records" />
    } @else {
      <vk-data-table
        class="nomobile"
        heading="BULK_USER_UPLOAD"
        [exports]="['excel']"
        [columns]="columns"
        [rows]="records.value() ?? []"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BulkUserUploadHistoryComponent implements OnInit {
  private readonly client = inject(UserManagementService);

  readonly bulkId = input.required<number>();
  readonly recordType = input.required<RecordType>();
  readonly showRecords = output<false>();

  protected readonly columns: Column<UserUploadRecord>[] = [
    { header: 'Sno.', text: (_, index) => index },
    user('mobile'),
    user('userName'),
    user('email'),
    data('studentClass', 'UserData'),
    data('addmissionNumber'),
    data('studentName'),
    data('hidCardId'),
    data('schoolCode'),
    data('studentRollNumber'),
    { header: 'comment', group: 'ApplicationData', text: ({ comment }) => comment },
  ];
  protected readonly records = latest(() => {
    const none = of<UserUploadRecord[]>([]);
    const part = (type: RecordType, rows: () => Observable<UserUploadRecord[]>) =>
      ['all', type].includes(this.recordType()) ? rows().pipe(defaultIfEmpty([])) : none;
    return forkJoin([
      part('success', () => this.client.fetchSuccessUploadHistory(this.bulkId())),
      part('failed', () => this.client.fetchFailedUploadHistory(this.bulkId())),
    ]).pipe(map((lists) => lists.flat()));
  });

  ngOnInit(): void {
    this.records.ask();
  }
}
