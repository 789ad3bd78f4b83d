/*
 * Loads the routes into a table from which one can be edited or removed. The list is asked for on
 * construction and again after each removal attempt. Construction also puts an Add link on the
 * toolbar and hides the map. Editing hands the route's id to another view through the state
 * service, and removing runs only from the confirm dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { finalize, map, tap } from 'rxjs';

import type { Id, RouteRecord } from '../../../../entity';
import { ApplicationLayoutService, NotificationUtilService } from '../../../../utils';
import { StateDataResolverService } from '../../../../utils/view-state';
import { RouteManagerService } from '../../../backend/services';
import { ToolbarUtil } from '../../../common';
import {
  CellDirective,
  type Column,
  ConfirmDialogService,
  DataTableComponent,
  LoadStateComponent,
  PictureButtonComponent,
  latest,
} from '../../../ui-components';

/**
 * One request stands for the whole list: the component reads a single page of up to 10,000 rows
 * and never asks for a second.
 */
const EVERYTHING = { page: 0, pageSize: 10_000, searchText: '', sort: {}, searchParameter: {} };

/** The routes of the account. */
@Component({
  selector: 'vk-route-list',
  imports: [CellDirective, DataTableComponent, LoadStateComponent, PictureButtonComponent],
  templateUrl: './route-list.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RouteListComponent {
  private readonly client = inject(RouteManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly views = inject(StateDataResolverService);

  /**
   * Edit and Remove have no text function, so their cells get no content from this definition.
   */
  protected readonly columns: Column<RouteRecord>[] = [
    { header: 'ID', text: ({ routeId }) => routeId },
    { header: 'Route Name', text: ({ routeName }) => routeName },
    { header: 'Edit', width: 64, align: 'end' },
    { header: 'Remove', width: 64, align: 'end' },
  ];
  protected readonly routeList = latest(() =>
    this.client.fetchRouteList(EVERYTHING).pipe(map(({ records }) => records)),
  );

  /**
   * The inject calls in the body work because a constructor is an injection context; moved into a
   * later callback they would throw.
   */
  constructor() {
    this.routeList.ask();
    inject(ToolbarUtil).addItem({
      label: 'Add',
      icon: 'fa-plus-circle',
      for: '/app/add-route-defination',
      type: 'link',
      link: '/add-route-defination',
      key: 'createRouteDefination',
    });
    inject(ApplicationLayoutService).hideMap();
  }

  /**
   * CreateRouteComponent reads its id from the same service under the key routeId, so that key has
   * to stay the same on both sides.
   */
  protected editRoute(routeId: Id): void {
    this.views.gotoState('edit-route-defination', { routeId, iseditbale: true });
  }

  /** The list is read anew whatever the outcome: the route may be gone after a failure too. */
  protected removeRoute({ routeId }: RouteRecord): void {
    this.dialogs.confirm({
      title: 'Are you sure!',
      content: 'Do you want to delete the Route?',
      style: 'danger',
      // The toast needs an emitted value, so a failure shows none. The finalize runs on
      // completion, error and unsubscribing alike. The id is taken for granted in a listed route.
      run: () =>
        this.client.delete(routeId!).pipe(
          tap(() => this.toasts.uiInfo({ summary: 'Alert', detail: 'Route Removed' })),
          finalize(() => this.routeList.ask()),
        ),
    });
  }
}
