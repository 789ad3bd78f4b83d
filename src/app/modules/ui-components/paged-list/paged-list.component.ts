import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';

import { OldNoticeComponent } from '../latest/old-notice.component';
import { LoadStateComponent } from '../load-state/load-state.component';
import { PagerComponent } from '../pager/pager.component';
import type { PagedList } from './paged-list';

/**
 * What stands around the rows of a list that the server pages: search box, load state, pager.
 *
 *     <vk-paged-list search [of]="drivers" empty="No driver found">
 *       <vk-data-table [columns]="columns" [rows]="drivers.rows()" />
 *     </vk-paged-list>
 */
@Component({
  selector: 'vk-paged-list',
  imports: [LoadStateComponent, OldNoticeComponent, PagerComponent],
  templateUrl: './paged-list.component.html',
  styleUrl: './paged-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagedListComponent {
  readonly of = input.required<PagedList<unknown>>();
  readonly search = input(false, { transform: booleanAttribute });
  readonly empty = input.required<string>();
  readonly failed = input('The list could not be loaded.');

  protected find(event: Event): void {
    // The browser would load the page anew.
    event.preventDefault();
    this.of().getPage(1);
  }
}
