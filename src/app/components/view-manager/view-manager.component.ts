import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { finalize } from 'rxjs';

import { GenerateTemplateComponent } from '../../core/framework-core';
import type { ViewState } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { ApplicationLayoutService, ApplicationMapManagerService, ViewTable } from '../../utils';
import { StateDataResolverService } from '../../utils/view-state';
import { type ShownView, ViewNavigation } from './view-navigation';

/** Draws the view that the address names, anew after every navigation. */
@Component({
  selector: 'vk-view-manager',
  imports: [GenerateTemplateComponent],
  templateUrl: './view-manager.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ViewManagerComponent implements ShownView {
  private readonly route = inject(ActivatedRoute);
  private readonly resolver = inject(StateDataResolverService);
  private readonly viewTable = inject(ViewTable);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly map = inject(ApplicationMapManagerService);
  private readonly backend = inject(ApplicationBackendService);
  private readonly navigation = inject(ViewNavigation);

  /** The one view; none while its address is being resolved. */
  protected readonly shown = signal<ViewState[]>([]);
  private drawing?: ReturnType<typeof setTimeout>;

  constructor() {
    this.navigation.show(this);
    inject(DestroyRef).onDestroy(() => {
      this.navigation.forget(this);
      clearTimeout(this.drawing);
    });
  }

  loadState(): void {
    this.shown.set([]);
    this.loadSubUser();
    const [viewKey, data] = this.route.snapshot.url.map((segment) => segment.path);
    const state = this.resolver.getState(viewKey, data ?? '');
    this.resolver.setCurrentStateData(state.data);
    this.resolver.setCurrentStateRawData(data ?? '');
    this.resolver.setCuurentStateName(viewKey);
    if (state.hideMap) this.layout.hideMap();
    else this.layout.showMap();

    // The old widgets are gone by then, and the frame knows whether the map is beside the view.
    clearTimeout(this.drawing);
    this.drawing = setTimeout(() => {
      this.map.clearMarkers();
      this.shown.set([state]);
    });
  }

  loadSubUser(): void {
    const slot = this.route.snapshot.pathFromRoot.map(({ params }) => params['sid']).find(Boolean);
    if (slot) this.resolver.setSubUser(slot);
    else this.resolver.removeSubUser();
  }

  protected isTableMissing(): boolean {
    return !this.viewTable.routes;
  }

  protected readTable(): void {
    this.shown.set([]);
    this.backend
      .fetchApplicationRoutes()
      .pipe(finalize(() => this.navigation.reload()))
      .subscribe((routes) => this.viewTable.setRoutes(routes));
  }
}
