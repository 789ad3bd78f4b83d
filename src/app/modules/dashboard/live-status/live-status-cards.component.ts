/*
 * Shows five counts of vehicles, one card for each state. With the role VEHICLE_STATUS_REPORT the
 * cards are buttons, otherwise plain blocks; both draw their content from one template, so they
 * look alike inside. A click hands the card's status to the view 'reports', under the key
 * 'vehicle-status-report'.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';

import type { LiveStatusCounts, StateHandOver } from '../../../entity';
import { UserService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';

/** How the reports call a state; the counts have names of their own. */
type VehicleStatusValue = 'Running' | 'Idle' | 'Stop' | 'No Data' | 'Never Data';

/**
 * One state goes by several words: `count` picks the figure from the input, `status` is what the
 * report receives, `label` is what people read. For standing vehicles these are 'stop', 'Stop' and
 * 'Stopped', so they can't replace each other.
 */
interface Card {
  count: keyof LiveStatusCounts;
  label: string;
  status: VehicleStatusValue;
  /**
   * Used twice, in the image's file name and as a CSS class: 'nodata' loads
   * dashboard-nodata-car.png. A new value needs the image too.
   */
  picture: string;
}

// prettier-ignore
const CARDS: Card[] = [
  { count: 'start', label: 'Running', status: 'Running', picture: 'running' },
  { count: 'idle', label: 'Idle', status: 'Idle', picture: 'idle' },
  { count: 'stop', label: 'Stopped', status: 'Stop', picture: 'stopped' },
  { count: 'no_status', label: 'No Data(This Month)', status: 'No Data', picture: 'nodata' },
  { count: 'never_data', label: 'No Data(Previous Months)', status: 'Never Data', picture: 'neverdata' },
];

/** One card for each state of a vehicle. Who may see their report finds there the vehicles behind it. */
@Component({
  selector: 'vk-live-status-cards',
  imports: [NgTemplateOutlet],
  template: `
    <ng-template #content let-card let-count="count">
      <span translate="no" class="count">{{ count }}</span>
      <img
        [src]="'assets/images/icons/dashboard-' + card.picture + '-car.png'"
        alt=""
        width="100"
        height="100"
      />
      <span class="label">{{ card.label }}</span>
    </ng-template>
    @for (card of cards; track card.count) {
      @let context = { $implicit: card, count: data()[card.count] };
      @if (hasReport()) {
        <button type="button" class="face {{ card.picture }}" (click)="goToReport(card.status)">
          <ng-container [ngTemplateOutlet]="content" [ngTemplateOutletContext]="context" />
        </button>
      } @else {
        <div class="face {{ card.picture }}">
          <ng-container [ngTemplateOutlet]="content" [ngTemplateOutletContext]="context" />
        </div>
      }
    }
  `,
  styleUrl: './live-status-cards.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveStatusCardsComponent {
  private readonly views = inject(StateDataResolverService);

  readonly data = input.required<LiveStatusCounts>();

  protected readonly cards = CARDS;
  private readonly roles = inject(UserService).getRoles;
  /**
   * Without roles the optional chain gives undefined, which `!!` turns into false: the cards are
   * then no buttons.
   */
  protected readonly hasReport = computed(() => !!this.roles()?.includes('VEHICLE_STATUS_REPORT'));

  protected goToReport(data: VehicleStatusValue): void {
    const handOver: StateHandOver = { key: 'vehicle-status-report', data };
    this.views.gotoState('reports', handOver);
  }
}
