import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';

import type { PaginationRequest } from '../../../entity';
import { VehicleManagerService } from '../../backend/services';
import { LoadStateComponent, ShowAuthedDirective, latest } from '../../ui-components';
import { addVehicleButton } from '../add-vehicle-button';
import { DashboardVehicleListItemComponent } from './dashboard-vehicle-list-item.component';

/** The user's first vehicles as cards. */
@Component({
  selector: 'vk-dashboard-vehicle-list',
  imports: [DashboardVehicleListItemComponent, LoadStateComponent, ShowAuthedDirective],
  template: `
    <div *appShowAuthed="'MY_VEHICLES'" class="list">
      @if (page.state() === 'loading') {
        <span>Loading</span>
      } @else if (page.state() === 'failed') {
        <vk-load-state failed="The vehicles could not be loaded." [of]="page" />
      } @else {
        <form class="input-group" (submit)="$event.preventDefault()">
          <input class="form-control" placeholder="Search" aria-label="Search" />
          <button class="btn btn-light" aria-label="Search">
            <i class="fa fa-search" aria-hidden="true"></i>
          </button>
          <button type="reset" class="btn btn-link" aria-label="Clear">
            <i class="fa fa-times" aria-hidden="true"></i>
          </button>
        </form>
        @for (vehicle of vehicles(); track vehicle) {
          <vk-dashboard-vehicle-list-item translate="no" [vehicle]="vehicle" />
        }
      }
    </div>
  `,
  styles: '.list { display: grid; gap: 0.75rem; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardVehicleListComponent {
  private readonly client = inject(VehicleManagerService);

  protected readonly page = latest((request: PaginationRequest) =>
    this.client.fetchVehicleList(request),
  );
  protected readonly vehicles = computed(() => this.page.value()?.records ?? []);

  constructor() {
    addVehicleButton();
    this.page.ask({ page: 0, pageSize: 10, searchText: '', searchParameter: {}, sort: {} });
  }
}
