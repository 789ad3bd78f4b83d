import {
  afterRenderEffect,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  input,
  output,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';

import type { Tenant } from '../../entity';
import { NoticePipe } from '../../modules/ui-components/pipes/notice.pipe';
import { tenantFile } from '../../utils';

/**
 * The page around a sign-in form: top bar, a panel that opens with the form in it, the tenant's
 * large picture and, marked with `tenant-block`, whatever else the tenant wants to say.
 *
 * The tenants' stylesheets dress it by its class names, so its styles are open to them.
 */
@Component({
  selector: 'vk-sign-in-page',
  imports: [NoticePipe],
  templateUrl: './sign-in-page.component.html',
  styleUrls: ['./sign-in-page.component.scss', './welcome.scss'],
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInPageComponent {
  readonly tenant = input.required<Tenant>();
  readonly open = input.required<boolean>();
  /** The panel is all there is on windows up to 1025 px wide, not only on phones. */
  readonly panelOnlyOnTablets = input(false, { transform: booleanAttribute });
  /** Without a tenant block the picture takes its place too. */
  readonly pictureOnly = input(false, { transform: booleanAttribute });
  readonly toggled = output<void>();

  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly opener = viewChild.required<ElementRef<HTMLElement>>('opener');

  constructor() {
    let wasOpen = false;
    afterRenderEffect(() => {
      const open = this.open();
      if (open === wasOpen) return;
      wasOpen = open;
      const target = open
        ? this.panel().nativeElement.querySelector<HTMLElement>('input[type="text"]')
        : this.opener().nativeElement;
      target?.focus();
    });
  }

  protected image(name: string): string {
    return tenantFile(this.tenant(), `images/${name}`);
  }
}
