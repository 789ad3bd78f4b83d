/*
 * Shows the account's routes in a table whose rows can be edited or removed, with a link in the
 * toolbar for adding one. The list is fetched by page and keyed by routeId. It is asked for again
 * when the news tells of an added route, and the removal dialog is given a way to refresh it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { RouteRecord } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { RouteManagerService } from '../../backend/services';
import { ToolbarUtil } from '../../common/services/toolbar-util';
import { ConfirmDialogService } from '../../ui-components/confirm-dialog/confirm-dialog.service';
import type { Column } from '../../ui-components/data-table/column';
import { DataTableComponent } from '../../ui-components/data-table/data-table.component';
import { OldNoticeComponent } from '../../ui-components/latest/old-notice.component';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';
import { wholeList } from '../../ui-components/paged-list/whole-list';
import { RouteNews } from '../fence-and-route-news';

/**
 * Spread into both picture columns, which then add their own action. The constant type keeps 'end'
 * a literal instead of widening it to string.
 */
const PICTURES = {
  width: 64,
  align: 'end',
  pictures: true,
  idOf: ({ routeId }: RouteRecord) => routeId,
  nameOf: ({ routeName }: RouteRecord) => routeName,
} as const;

/** The routes of the account. */
@Component({
  selector: 'vk-route-list',
  imports: [DataTableComponent, LoadStateComponent, OldNoticeComponent],
  templateUrl: './route-list.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RouteListComponent {
  private readonly client = inject(RouteManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly views = inject(StateDataResolverService);
  protected readonly news = inject(RouteNews);

  /**
   * The actions are arrow functions, so they keep this component as their context when the table
   * calls them.
   */
  protected readonly columns: Column<RouteRecord>[] = [
    { header: 'ID', text: ({ routeId }) => routeId },
    { header: 'Route Name', text: ({ routeName }) => routeName },
    { header: 'Edit', ...PICTURES, edit: (route: RouteRecord) => this.editRoute(route) },
    { header: 'Remove', ...PICTURES, remove: (route: RouteRecord) => this.removeRoute(route) },
  ];
  protected readonly routeList = wholeList((page) => this.client.fetchRouteList(page), 'routeId');

  constructor() {
    // Covers a route whose adding ends while this list is already open.
    this.news.onAdded(() => this.routeList.retry());
    inject(ToolbarUtil).addItem({
      label: 'Add',
      icon: 'fa-plus-circle',
      for: '/app/add-route-defination',
      type: 'link',
      link: '/add-route-defination',
    });
    inject(ApplicationLayoutService).hideMap();
  }

  /**
   * Only the id travels to the edit view, not the row, which may be out of date by then.
   */
  private editRoute({ routeId }: RouteRecord): void {
    this.views.gotoState('edit-route-defination', { routeId });
  }

  private removeRoute({ routeId }: RouteRecord): void {
    this.dialogs.confirmRemoval({
      title: 'Are you sure!',
      content: 'Do you want to delete the Route?',
      // Passed as a function, so opening the dialog sends nothing by itself.
      remove: () => this.client.delete(routeId!),
      // Reads the list again instead of cutting the row out here.
      reload: () => this.routeList.refresh(),
      removed: 'Route Removed',
    });
  }
}
