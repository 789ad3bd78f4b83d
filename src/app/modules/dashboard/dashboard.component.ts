import { ChangeDetectionStrategy, Component } from '@angular/core';

import { LiveStatusDashboardComponent } from './live-status/live-status-dashboard.component';
import { RevenueAndExpenseComponent } from './revenue-and-expense/revenue-and-expense.component';

/** The fleet at a glance: what it does now, and what the month costs and earns. */
@Component({
  selector: 'vk-dashboard',
  imports: [LiveStatusDashboardComponent, RevenueAndExpenseComponent],
  template: `
    <h1 class="visually-hidden">Home</h1>
    <vk-live-status-dashboard />
    <vk-revenue-and-expense />
  `,
  styles: `
    :host {
      display: block;
      max-width: 1400px;
      margin: 0 auto;
    }

    vk-revenue-and-expense {
      margin-top: 1.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardComponent {}
