/*
 * Shows the alerts page by page in a table whose columns depend on the user's roles. `COLUMNS`
 * pairs each column with the role that it needs, and the component keeps those whose role the user
 * has. The rows come from a paged list, which calls the alert service for each request and whose
 * state the template hands to both the list frame and the table.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';

import type { AlertNotificationRecord, RoleKey } from '../../../entity';
import { UserService } from '../../../utils';
import { AlertManagerService } from '../../backend/services';
import type { Column } from '../../ui-components/data-table/column';
import { DataTableComponent } from '../../ui-components/data-table/data-table.component';
import { pagedList } from '../../ui-components/paged-list/paged-list';
import { PagedListComponent } from '../../ui-components/paged-list/paged-list.component';
import { emptyToDash } from '../../ui-components/pipes/empty-to-dash.pipe';
import { timeText } from '../../ui-components/pipes/time-text';

/**
 * The order here is the order on the screen, however the roles are sorted: a user with the roles
 * for message and alert type sees "Alert Type" first.
 */
const COLUMNS: [RoleKey, Column<AlertNotificationRecord>][] = [
  ['INAPP_NOTIFICATION_ALERT_TYPE', { header: 'Alert Type', text: ({ alertType }) => alertType }],
  ['INAPP_NOTIFICATION_MESSAGE', { header: 'Message', label: '', text: ({ message }) => message }],
  [
    'INAPP_NOTIFICATION_START_TIME',
    {
      header: 'Start Time',
      text: ({ startTime }) => emptyToDash(timeText(startTime, 'hh:mm:ss a dd,MMM yyyy')),
    },
  ],
  // 0 stands for a position that the device didn't know.
  ['INAPP_NOTIFICATION_LATITUDE', { header: 'Latitude', text: ({ latitude }) => latitude || '' }],
  [
    'INAPP_NOTIFICATION_LONGITUDE',
    { header: 'Longitude', text: ({ longitude }) => longitude || '' },
  ],
];

/** The alerts that the user's vehicles raised, with the columns of his role list. */
@Component({
  selector: 'alert-list',
  imports: [DataTableComponent, PagedListComponent],
  template: `
    <h1 class="h2">Notifications</h1>
    <!-- Nothing in it can be pressed, yet keys shall scroll it. -->
    <section class="vk-panel" tabindex="0" aria-label="Notifications">
      <vk-paged-list empty="No Notification found" [of]="alerts">
        <vk-data-table
          name="Notifications"
          [cards]="760"
          [columns]="columns()"
          [rows]="alerts.rows()"
        />
      </vk-paged-list>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlertListComponent {
  private readonly client = inject(AlertManagerService);
  private readonly roles = inject(UserService).getRoles;

  protected readonly alerts = pagedList((request) => this.client.fetchNotifications(request));
  /**
   * While there is no role list, the optional call gives undefined for each entry, so the table
   * has no columns rather than all of them.
   */
  protected readonly columns = computed(() =>
    COLUMNS.filter(([role]) => this.roles()?.includes(role)).map(([, column]) => column),
  );

  constructor() {
    // The request depends on no input, so the first page can be asked for before the component is
    // initialised.
    this.alerts.getPage(1);
  }
}
