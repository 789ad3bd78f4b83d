import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { switchMap, tap } from 'rxjs';

import type { DeviceUploadRecord } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { DeviceManagerService } from '../../backend/services';
import {
  type Column,
  ConfirmDialogService,
  DataTableComponent,
  PageOpenerService,
  PagedListComponent,
  UploadComponent,
  dataUrlOf,
  emptyToDash,
  pagedList,
  timeText,
} from '../../ui-components';
import { TemplateLinkComponent } from './template-link.component';

export const UPLOAD_DATE = 'hh:mm:ss a MMM,dd yyyy';

/** Adds the devices of a spreadsheet, and tells what became of earlier ones. */
@Component({
  selector: 'vk-upload-devices',
  imports: [DataTableComponent, PagedListComponent, TemplateLinkComponent, UploadComponent],
  templateUrl: './upload-devices.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadDevicesComponent {
  private readonly client = inject(DeviceManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly pages = inject(PageOpenerService);

  protected readonly columns: Column<DeviceUploadRecord>[] = [
    { header: 'File Name', text: ({ fileName }) => fileName },
    { header: 'Devices', text: ({ totalCount }) => totalCount },
    { header: 'Success', tone: 'success', text: ({ successCount }) => successCount },
    {
      header: 'Errors',
      tone: 'danger',
      text: ({ failCount }) => failCount,
      press: ({ errorFilePath }) => this.pages.open(errorFilePath),
    },
    { header: 'Date', text: ({ uploadDate }) => emptyToDash(timeText(uploadDate, UPLOAD_DATE)) },
  ];
  protected readonly history = pagedList<DeviceUploadRecord>(({ page, pageSize }) =>
    this.client.getBulkUploadHistory({ pageNumber: page, pageSize }),
  );

  constructor() {
    this.history.getPage(1);
  }

  protected onUpload(file: File): void {
    this.dialogs.confirm({
      content: `You want to upload ${file.name}`,
      cancel: 'cancel',
      style: 'warning',
      run: () =>
        dataUrlOf(file).pipe(
          switchMap((b64Data) => this.client.bulkUpload({ b64Data, uploadFileName: file.name })),
          tap(() => {
            this.toasts.uiSuccess({ summary: 'Success', detail: 'File is received successfully' });
            this.history.getPage(1);
          }),
        ),
    });
  }
}
