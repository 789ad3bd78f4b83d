/*
 * Hands the report tabs to the tab strip and shares one signal with it for the active key, which
 * starts from the state handed over by a link and afterwards follows the strip through the two-way
 * binding.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import type { StateHandOver } from '../../entity';
import { StateDataResolverService } from '../../utils/view-state';
import { RoleTabsComponent } from '../ui-components';
import { PHONE_TABS, REPORT_TABS } from './report-tabs';

/** All reports, each on a tab. A link from elsewhere opens its own. */
@Component({
  selector: 'vk-report-manager',
  imports: [RoleTabsComponent],
  template: `
    <h1 class="visually-hidden">Reports</h1>
    <vk-role-tabs label="Reports" [tabs]="tabs" [phone]="phoneTabs" [(active)]="activeTabKey" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReportManagerComponent {
  protected readonly tabs = REPORT_TABS;
  protected readonly phoneTabs = PHONE_TABS;
  /**
   * Null, a missing key and an empty key all fall back to 'day-report'; any other key is taken as
   * it is, without a look at REPORT_TABS.
   */
  protected readonly activeTabKey = signal(this.linkedTab() || 'day-report');

  /**
   * Works only while the component is being constructed, since inject() needs an injection
   * context.
   */
  private linkedTab(): string {
    const data = inject(StateDataResolverService).getCurrentStateData();
    return String((data as Partial<StateHandOver> | null)?.key ?? '');
  }
}
