import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  inject,
  input,
} from '@angular/core';
import { NgbTooltip } from '@ng-bootstrap/ng-bootstrap/tooltip';

import type { Id, StateHandOver } from '../../../entity';
import { StateDataResolverService } from '../../../utils/view-state';
import { inPages } from '../pager/in-pages';
import { PagerComponent } from '../pager/pager.component';

/** A route on the stop-arrival board. */
export interface RouteArrivals {
  /** In the order of the route. */
  data: StopArrival[];
  /** What the route's button opens. */
  stateData?: StateHandOver;
}

export interface StopArrival {
  routeName: string;
  /** "before", "warning" (on time) or "after"; anything else: no arrival is known. */
  status: string;
  /** Markup of the tooltip; whoever makes it escapes the values in it. */
  title: string;
}

// An icon for each, so that colour never stands alone.
const ARRIVALS: Partial<Record<string, { word: string; icon: string }>> = {
  before: { word: 'Early', icon: 'fa-angle-double-right' },
  warning: { word: 'On time', icon: 'fa-check' },
  after: { word: 'Late', icon: 'fa-exclamation' },
};

/** The stop-arrival board: for each route a button and its stops in a row. */
@Component({
  selector: 'vk-steps',
  imports: [NgbTooltip, PagerComponent],
  templateUrl: './steps.component.html',
  styleUrl: './steps.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StepsComponent {
  private readonly resolver = inject(StateDataResolverService);
  protected readonly board = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** By route id. */
  readonly resultList = input.required<ReadonlyMap<Id, RouteArrivals>>();

  protected readonly routes = inPages(
    computed(() => [...this.resultList()]),
    50,
  );

  goToLiveTracking(routeId: Id): void {
    const handOver = this.resultList().get(routeId)?.stateData;
    if (handOver?.key && handOver.data) this.resolver.gotoState(handOver.key, handOver.data);
  }

  protected arrival(status: string): { word: string; icon: string } {
    return ARRIVALS[status] ?? { word: 'No arrival', icon: '' };
  }
}
