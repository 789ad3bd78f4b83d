/*
 * Shows the rows of one upload batch in a table. The record type decides whether the registered
 * rows, the refused rows or both are asked for, each by a request with a load state of its own.
 * The answers meet in one map, from which the rows of the table are computed. If one request
 * fails, the rows of the other stay in view beside the notice.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { type Observable, tap } from 'rxjs';

import type { UserUploadRecord } from '../../../entity';
import { UserManagementService } from '../../backend/services';
import { type Column, DataTableComponent, LoadStateComponent, latest } from '../../ui-components';

/** Which rows of an uploaded file: all, the registered or the refused ones. */
export type RecordType = 'all' | 'success' | 'failed';

type Bean = NonNullable<UserUploadRecord['userBean']>;

/**
 * The header is also the key that is read; a record without a bean gives undefined.
 */
const user = (header: 'mobile' | 'userName' | 'email'): Column<UserUploadRecord> => ({
  header,
  group: 'UserData',
  text: ({ userBean }) => userBean?.[header],
});
/**
 * Reads one level deeper than user. The group is only a heading: studentClass stands under
 * UserData but still comes from applicationData.
 */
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
    @if (!isLoading()) {
      <div class="nomobile">
        @for (part of parts; track part) {
          @if (part.state() === 'failed') {
            <vk-load-state failed="Some of the records could not be loaded." [of]="part" />
          }
        }
        @if (allRecords().length || !isFailed()) {
          <vk-data-table
            heading="BULK_USER_UPLOAD"
            [exports]="['excel']"
            [columns]="columns"
            [rows]="allRecords()"
          />
        }
      </div>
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
  /** What was asked for and came, in the order in which it first did. */
  private readonly answers = signal<ReadonlyMap<object, UserUploadRecord[]>>(new Map());
  /**
   * A map keeps the place of a key that is set again, so a repeated request replaces its rows
   * without moving them.
   */
  protected readonly allRecords = computed(() => [...this.answers().values()].flat());
  private readonly registered = this.part(() =>
    this.client.fetchSuccessUploadHistory(this.bulkId()),
  );
  private readonly refused = this.part(() => this.client.fetchFailedUploadHistory(this.bulkId()));
  protected readonly parts = [this.registered, this.refused];
  protected readonly isLoading = computed(() =>
    this.parts.some(({ state }) => state() === 'loading'),
  );
  /**
   * The template hides the table only if this is true and there are no rows at all.
   */
  protected readonly isFailed = computed(() =>
    this.parts.some(({ state }) => state() === 'failed'),
  );

  /**
   * Required inputs have no value yet in the constructor, so the asking waits until here. The type
   * 'all' passes both tests and starts both requests.
   */
  ngOnInit(): void {
    if (this.recordType() !== 'failed') this.registered.ask();
    if (this.recordType() !== 'success') this.refused.ask();
  }

  /**
   * Stores each answer under its request function, which differs for the two parts, so neither
   * overwrites the other. The map is copied because a signal given the same object again would not
   * tell its readers.
   */
  private part(request: () => Observable<UserUploadRecord[]>) {
    return latest(() =>
      request().pipe(
        tap((records) => this.answers.update((answers) => new Map(answers).set(request, records))),
      ),
    );
  }
}
