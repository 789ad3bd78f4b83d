/*
 * Fetches one billing summary on construction and derives the rest from it: the clients' earnings
 * in pages of 100, the totals of their columns, and the expense with zeros in its gaps.
 * `isAllowed` depends on the user's roles alone, not on the summary.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';

import type { BillingEarning, BillingExpense, NumberText } from '../../../entity';
import { UserService, nameOf } from '../../../utils';
import { DashboardManagerService } from '../../backend/services';
import {
  LoadStateComponent,
  PagerComponent,
  ShowAuthedDirective,
  cellOf,
  inPages,
  latest,
  textOf,
} from '../../ui-components';
import { orZeros } from '../or-zeros';

const NO_EXPENSE: BillingExpense = {
  profit: 0,
  tariff: '0',
  totalactivedevice: 0,
  totalbill: 0,
  totalRevenue: 0,
};

/** What this month is expected to cost and to earn. */
@Component({
  selector: 'vk-revenue-and-expense',
  imports: [LoadStateComponent, PagerComponent, ShowAuthedDirective],
  templateUrl: './revenue-and-expense.component.html',
  styleUrl: './revenue-and-expense.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RevenueAndExpenseComponent {
  private readonly client = inject(DashboardManagerService);

  protected readonly nameOf = nameOf;
  protected readonly summary = latest(() => this.client.fetchBillingSummary());
  // Without a forecast the figures are zeros.
  protected readonly earning = computed(() => {
    // An `earning` that is missing or no list becomes an empty list, so the pages and the sums
    // below can count on an array.
    const earning = this.summary.value()?.earning;
    return Array.isArray(earning) ? earning : [];
  });
  protected readonly clients = inPages(this.earning, 100);
  protected readonly expense = computed(() => orZeros(NO_EXPENSE, this.summary.value()?.expense));
  protected readonly totalBill = computed(() => {
    // Sums up the whole of `earning` and not the page on show, so the totals stay the same while
    // somebody turns pages.
    const sum = (key: 'totalDevice' | 'activeDevice' | 'bill') => sumOf(this.earning(), key);
    return {
      totalDevice: sum('totalDevice'),
      activeDevice: sum('activeDevice'),
      bill: sum('bill'),
    };
  });

  /**
   * A role counts by its beginning, so whatever follows BILLING_EXPECTED makes no difference.
   * Without roles `isAllowed` is false.
   */
  private readonly roles = inject(UserService).getRoles;
  /** Others see nothing here. */
  protected readonly isAllowed = computed(
    () => !!this.roles()?.some((role) => role.startsWith('BILLING_EXPECTED')),
  );

  constructor() {
    this.summary.ask();
  }

  /** As in the tables of the reports: what is no figure stands as it came. */
  protected figure(figure: NumberText, digits?: string): string {
    // A column is made up on the spot to carry this one figure. Its `number` ignores what it is
    // called with, so no row is needed.
    return textOf(cellOf({ header: '', number: () => figure, digits }, null, 0));
  }
}

/** 99.9 and 0.2 make 100.1, though the computer's sum is a hair above. */
function sumOf(rows: BillingEarning[], key: 'totalDevice' | 'activeDevice' | 'bill'): number {
  // A bill of '12.5' adds 12.5; null or a text that is no number adds 0 and doesn't spoil the sum.
  const sum = rows.reduce((total, row) => total + (Number(row[key]) || 0), 0);
  // Six places are kept: `toFixed` gives '100.100000', and `Number` makes 100.1 of it.
  return Number(sum.toFixed(6));
}
