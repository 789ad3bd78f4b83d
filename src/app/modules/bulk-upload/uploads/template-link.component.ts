import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';

import { NotificationUtilService, openPage } from '../../../utils';
import { DeviceManagerService } from '../../backend/services';
import { submission } from '../../ui-components';

/** Opens the empty spreadsheet that an upload wants filled in. */
@Component({
  selector: 'vk-template-link',
  template: `
    <p>
      Click
      <button type="button" class="btn btn-link p-0 align-baseline" (click)="downloadTemplate()">
        here
      </button>
      to download template
      @if (isLoadingTemplate()) {
        <span class="spinner-border spinner-border-sm" role="status" aria-label="Loading"></span>
      }
    </p>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TemplateLinkComponent {
  private readonly client = inject(DeviceManagerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly asking = submission();

  /** Its file name, such as "device_template.xlsx". */
  readonly template = input.required<string>();
  readonly asked = output<void>();

  protected readonly isLoadingTemplate = this.asking.isSubmitting;

  protected downloadTemplate(): void {
    this.asked.emit();
    this.asking.submit(this.client.getBulkTemplateUrl(this.template()), (answer) => {
      if (openPage(answer?.map?.url)) return;
      this.toasts.uiInfo({ summary: 'Alert', detail: 'No file to open' });
    });
  }
}
