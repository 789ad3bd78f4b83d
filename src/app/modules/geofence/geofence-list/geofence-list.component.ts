/*
 * Shows the fences that belong to no route in a table, from which they can be edited or removed.
 * Creating the component loads the list, subscribes to news of added fences, puts the Add link on
 * the toolbar and hides the map. The server's answer holds route fences too, so it is filtered on
 * arrival, after a reload as well.
 */
import { TitleCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { map } from 'rxjs';

import type { GeofenceRecord, GeofenceShape } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { GeofenceManagerService } from '../../backend/services';
import { ToolbarUtil } from '../../common/services/toolbar-util';
import { ConfirmDialogService } from '../../ui-components/confirm-dialog/confirm-dialog.service';
import type { Column } from '../../ui-components/data-table/column';
import {
  CellDirective,
  DataTableComponent,
} from '../../ui-components/data-table/data-table.component';
import { afterCommands, latest } from '../../ui-components/latest/latest';
import { OldNoticeComponent } from '../../ui-components/latest/old-notice.component';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';
import { FenceNews } from '../fence-and-route-news';

/**
 * Shared by the Edit and Remove columns, which differ in their header and in what a click does.
 */
const PICTURES = {
  align: 'end',
  pictures: true,
  idOf: ({ geofenceid }: GeofenceRecord) => geofenceid,
  nameOf: ({ name }: GeofenceRecord) => name,
} as const;

/** The user's fences. Those of a route are changed with their route. */
@Component({
  selector: 'vk-geofence-list',
  imports: [CellDirective, DataTableComponent, LoadStateComponent, OldNoticeComponent],
  templateUrl: './geofence-list.component.html',
  styleUrl: './geofence-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GeofenceListComponent {
  private readonly client = inject(GeofenceManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly views = inject(StateDataResolverService);
  protected readonly news = inject(FenceNews);

  /**
   * The last two columns wrap the methods in arrow functions, which keep `this` when the table
   * calls them.
   */
  protected readonly columns: Column<GeofenceRecord>[] = [
    { header: 'ID', text: ({ geofenceid }) => geofenceid },
    { header: 'Name', text: ({ name }) => name },
    { header: 'Description', text: ({ description }) => description },
    {
      header: 'Type',
      // The pipe is used as a plain class here: "polygon" becomes "Polygon", and a missing type
      // gives an empty cell.
      text: ({ geofenceType }) => new TitleCasePipe().transform(geofenceType ?? ''),
    },
    { header: 'Edit', ...PICTURES, edit: (fence: GeofenceRecord) => this.editFence(fence) },
    { header: 'Remove', ...PICTURES, remove: (fence: GeofenceRecord) => this.removeFence(fence) },
  ];
  /**
   * The filter sits inside the request, so whatever loads the list again passes through it too.
   */
  protected readonly geoFenceList = latest(
    () => this.client.fetchAll().pipe(map((fences) => fences.filter(isFreeFence))),
    afterCommands,
  );

  constructor() {
    this.geoFenceList.ask();
    // The news carries no record, so the list has to be fetched again to show the new fence.
    this.news.onAdded(() => this.geoFenceList.retry());
    inject(ToolbarUtil).addItem({
      label: 'Add',
      icon: 'fa-plus-circle',
      for: '/app/fence',
      type: 'link',
      link: '/add-fence',
    });
    inject(ApplicationLayoutService).hideMap();
  }

  /**
   * The id alone is handed over, not the record from the list.
   */
  private editFence({ geofenceid }: GeofenceRecord): void {
    this.views.gotoState('edit-fence', { geofenceid });
  }

  /**
   * Both steps are passed as functions, so calling this method deletes nothing by itself; the
   * dialog decides when they run.
   */
  private removeFence({ geofenceid }: GeofenceRecord): void {
    this.dialogs.confirmRemoval({
      title: 'Are you sure!',
      content: 'Do you want to delete the Fence?',
      remove: () => this.client.delete(geofenceid!),
      reload: () => this.geoFenceList.refresh(),
      removed: 'Geofence Removed',
    });
  }
}

/** Has a shape, and no route that it belongs to. */
function isFreeFence({ polygon }: GeofenceRecord): boolean {
  // A missing or broken polygon makes JSON.parse throw, and one such record would otherwise fail
  // the whole list. It is left out instead.
  try {
    const shape = JSON.parse(polygon as string) as GeofenceShape | null;
    // The text "null" parses without an error, hence the first check. A circle with routeId 42
    // gives false, the same circle without one true.
    return !!shape && !shape.routeId;
  } catch {
    return false;
  }
}
