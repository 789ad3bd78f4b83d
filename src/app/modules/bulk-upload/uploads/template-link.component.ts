import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { defaultIfEmpty, map } from 'rxjs';

import { DeviceManagerService } from '../../backend/services';
import { PageOpenerService, submission } from '../../ui-components';

const ON_ITS_WAY = 'Your file is on its way. You can close this window once it is there.';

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
  private readonly pages = inject(PageOpenerService);
  private readonly asking = submission();

  /** Its file name, such as "device_template.xlsx". */
  readonly template = input.required<string>();
  readonly asked = output<void>();

  protected readonly isLoadingTemplate = this.asking.isSubmitting;

  protected downloadTemplate(): void {
    this.asked.emit();
    const address = this.client.getBulkTemplateUrl(this.template()).pipe(
      map((answer) => answer?.map?.url),
      defaultIfEmpty(undefined),
    );
    this.asking.submit(this.pages.openFound(address, ON_ITS_WAY), () => undefined);
  }
}
