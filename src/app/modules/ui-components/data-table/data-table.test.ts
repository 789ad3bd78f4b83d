/*
 * Signs the user out in the middle of an export and checks that neither a print frame nor a file
 * comes of it. A second export, left alone, shows that the same count does rise otherwise.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { type Column, DataTableComponent } from '..';
import { press } from '../../../../testing';
import { SignedInSession } from '../../../utils';

@Component({
  imports: [DataTableComponent],
  template: `<vk-data-table [exports]="['print', 'csv']" [columns]="columns" [rows]="rows" />`,
})
class ReportComponent {
  readonly columns: Column<number>[] = [{ header: 'No.', number: (row) => row }];
  /**
   * Four lots of 250 rows, and the table asks before each whether the session still wants them.
   */
  readonly rows = Array.from({ length: 1000 }, (_, i) => i);
}

afterEach(() => document.body.replaceChildren());

it.each(['Print', 'CSV'])('%s goes nowhere once its user has signed out', async (label) => {
  const seen = vi.fn(() => 'blob:');
  URL.createObjectURL = seen;
  URL.revokeObjectURL = vi.fn();
  HTMLAnchorElement.prototype.click = vi.fn();
  const report = TestBed.createComponent(ReportComponent);
  const outcome = async (leave: () => void) => {
    await press(report, label);
    leave();
    await vi.waitFor(() =>
      expect(report.nativeElement.querySelector('.exports :disabled')).toBeNull(),
    );
    return seen.mock.calls.length + document.querySelectorAll('iframe').length;
  };
  // The counts add up over both calls, so the run that expects 0 must come first.
  expect(await outcome(() => TestBed.inject(SignedInSession).end())).toBe(0);
  expect(await outcome(() => undefined)).toBe(1);
});
