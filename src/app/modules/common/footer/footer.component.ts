import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterNextRender,
  inject,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { ApplicationLayoutService, TenantHelperService } from '../../../utils';
import { NoticePipe } from '../../ui-components/pipes/notice.pipe';

/** The tenant's notice, its warning and who runs the service; on wide windows only. */
@Component({
  selector: 'vk-footer',
  imports: [NoticePipe],
  templateUrl: './footer.component.html',
  styleUrl: './footer.component.scss',
  host: { class: 'nomobile', role: 'contentinfo' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FooterComponent {
  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());

  constructor() {
    const strip: HTMLElement = inject(ElementRef).nativeElement;
    const layout = inject(ApplicationLayoutService);
    afterNextRender(() => layout.setFooterHeight(strip.offsetHeight));
  }
}
