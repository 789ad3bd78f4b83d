/*
 * Uploads a spreadsheet of users into a chosen group and lists earlier batches with their counts.
 * A file is taken only when a group is chosen; after confirmation it is read, sent, and the
 * history asked for again. Pressing a count shows the matching records of that batch in place of
 * the history, and choosing a group or starting an upload ends that view.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { finalize, switchMap, tap } from 'rxjs';

import type { UserUploadBatch } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { UserManagementService } from '../../backend/services';
import {
  type Column,
  ConfirmDialogService,
  DataTableComponent,
  FieldComponent,
  LoadStateComponent,
  UploadComponent,
  afterCommands,
  dataUrlOf,
  emptyToDash,
  latest,
  timeText,
} from '../../ui-components';
import {
  BulkUserUploadHistoryComponent,
  type RecordType,
} from './bulk-user-upload-history.component';
import { TemplateLinkComponent } from './template-link.component';
import { UPLOAD_DATE } from './upload-devices.component';

/**
 * Means that no group is chosen; the page starts with it and returns to it after each upload.
 */
const NO_GROUP = '-1';

/** Registers the users of a spreadsheet in one group, and shows what became of earlier ones. */
@Component({
  selector: 'vk-bulk-user-registration',
  imports: [
    BulkUserUploadHistoryComponent,
    DataTableComponent,
    FieldComponent,
    LoadStateComponent,
    TemplateLinkComponent,
    UploadComponent,
  ],
  templateUrl: './bulk-user-registration.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BulkUserRegistrationComponent {
  private readonly client = inject(UserManagementService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly groups = latest(() => this.client.fetchSubGroups());
  protected readonly groupId = signal(NO_GROUP);
  /**
   * Starts as true so that a missing group is not marked before anybody has chosen one or tried to
   * upload.
   */
  protected readonly isValid = signal(true);
  /** The batch whose records stand in the place of the history. */
  protected readonly shown = signal<{ bulkId: number; recordType: RecordType } | null>(null);

  protected readonly columns: Column<UserUploadBatch>[] = [
    { header: 'File Name', text: ({ fileName }) => fileName },
    { header: 'Total Records', text: (b) => b.totalRecords, press: (b) => this.show(b, 'all') },
    {
      header: 'Total Success',
      tone: 'success',
      text: (b) => b.totalSuccess,
      press: (b) => this.show(b, 'success'),
    },
    {
      header: 'Total Errors',
      tone: 'danger',
      text: (b) => b.totalFailed,
      press: (b) => this.show(b, 'failed'),
    },
    { header: 'Upload Status', text: ({ uploadStatus }) => uploadStatus },
    { header: 'Pending Status', text: ({ processStatus }) => processStatus },
    {
      header: 'Upload Date',
      text: ({ uploadDate }) => emptyToDash(timeText(uploadDate, UPLOAD_DATE)),
    },
  ];
  protected readonly history = latest(() => this.client.fetchUploadHistory(), afterCommands);

  constructor() {
    this.groups.ask();
    this.history.ask();
  }

  protected getGroup(groupId: string): void {
    this.shown.set(null);
    this.groupId.set(groupId);
    this.isValid.set(groupId !== NO_GROUP);
  }

  protected onUpload(file: File): void {
    this.shown.set(null);
    // Read before the dialog opens, so the file goes to the group that was chosen when it was
    // picked.
    const groupId = this.groupId();
    this.isValid.set(groupId !== NO_GROUP);
    if (groupId === NO_GROUP) return;
    this.dialogs.confirm({
      content: `You want to upload ${file.name}`,
      cancel: 'cancel',
      style: 'warning',
      // Sending starts once the file has been read. The group is reset when the upload ends, well
      // or badly, but not if reading the file fails, as finalize sits on the inner request. Spaces
      // are taken out of the name that is sent: 'new users.xlsx' goes as 'newusers.xlsx', while
      // the message keeps the name as it was.
      run: () =>
        dataUrlOf(file).pipe(
          switchMap((b64Data) =>
            this.client
              .bulkUpload({ uploadFileName: file.name.replaceAll(' ', ''), b64Data, groupId })
              // One group, one file: the next one is chosen anew.
              .pipe(finalize(() => this.groupId.set(NO_GROUP))),
          ),
          tap(() => {
            const detail = `File ${file.name} Upload Successful. Processing Your Data!`;
            this.toasts.uiSuccess({ summary: 'Success', detail });
            this.history.ask();
          }),
        ),
    });
  }

  private show({ bulkId }: UserUploadBatch, recordType: RecordType): void {
    this.shown.set({ bulkId, recordType });
  }
}
