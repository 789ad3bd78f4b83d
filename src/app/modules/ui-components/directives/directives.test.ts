/*
 * Drives three directives through the DOM they render: content tied to a role, a checkbox that
 * acts as a switch, and a label of relative time. The first two sit in small host components, as
 * they need a template around them, and wait with `whenStable`. The label is created by itself
 * under fake timers, so its test calls `detectChanges` by hand.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import type { RoleKey } from '../../../entity';
import { UserService } from '../../../utils';
import { ShowAuthedDirective, SwitchDirective, TimeAgoDirective } from '..';

describe('what a role allows', () => {
  @Component({
    imports: [ShowAuthedDirective],
    template: `<p *appShowAuthed="'REPORTS'">Reports</p>`,
  })
  class HostComponent {}

  it('exists once, only while the role list holds the key', async () => {
    const user = TestBed.inject(UserService);
    user.setUserRoles(['REPORTS']);
    const fixture = TestBed.createComponent(HostComponent);
    const text = async () => {
      await fixture.whenStable();
      return fixture.nativeElement.textContent;
    };
    expect(await text()).toBe('Reports');

    // Each step starts from what the last one left. The first adds a role while the paragraph is
    // already there, so a view that wasn't cleared would give "ReportsReports".
    const steps: [RoleKey[] | null, string][] = [
      [['HELP', 'REPORTS'], 'Reports'],
      [['HELP'], ''],
      [['REPORTS'], 'Reports'],
      [null, ''],
    ];
    for (const [roles, shown] of steps) {
      if (roles) user.setUserRoles(roles);
      else user.clearUserRoles();
      expect(await text()).toBe(shown);
    }
  });
});

describe('a switch', () => {
  @Component({
    imports: [SwitchDirective],
    template: `<input
      type="checkbox"
      aria-label="Parking"
      vkSwitch
      #parking="vkSwitch"
      [value]="isParked()"
      (onVkChange)="changes.push($event); parking.revert()"
    />`,
  })
  class HostComponent {
    readonly isParked = signal(true);
    readonly changes: boolean[] = [];
  }

  it('reports a flip, goes back when it is refused, and follows its value in silence', async () => {
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    const box: HTMLInputElement = fixture.nativeElement.querySelector('input');
    expect(box.checked).toBe(true);
    // The click unchecks the box and fires `change` within the same call: the host records false,
    // then `revert` puts the bound true back. So nothing has to be awaited before the next check.
    box.click();
    expect(box.checked).toBe(true);
    // Setting `checked` from code fires no `change` event, so `changes` still holds only the
    // user's flip.
    fixture.componentInstance.isParked.set(false);
    await fixture.whenStable();
    expect(box.checked).toBe(false);
    expect(fixture.componentInstance.changes).toEqual([false]);
  });
});

describe('time ago', () => {
  const MINUTE = 60_000;
  const HOUR = 60 * MINUTE;
  const DAY = 24 * HOUR;

  // On a running clock, an age of `MINUTE - 1` could reach the full minute before the label is
  // drawn.
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // The input is required, so it must be set before the first `detectChanges` reads it.
  function label(time: unknown) {
    const fixture = TestBed.createComponent(TimeAgoDirective);
    fixture.componentRef.setInput('vkTimeAgo', time);
    fixture.detectChanges();
    return fixture;
  }

  // The unit is the largest that fits whole, and only then is the number rounded. So `HOUR - 1`
  // stays in minutes and becomes 60, and 45 days make 1.5 months, shown as 2. A negative or NaN
  // age is `>=` no unit and falls through to "Live".
  it.each([
    [MINUTE - 1, 'Live'],
    [MINUTE, '1 minute(s) ago'],
    [1.5 * MINUTE, '2 minute(s) ago'],
    [HOUR - 1, '60 minute(s) ago'],
    [DAY - 1, '24 hour(s) ago'],
    [45 * DAY, '2 month(s) ago'],
    [364 * DAY, '12 month(s) ago'],
    [365 * DAY, '1 year(s) ago'],
    [-HOUR, 'Live'],
    [NaN, 'Live'],
  ])('after %i ms says "%s"', (age, text) => {
    // The time goes in as text here and as a number in the next test: the input takes both.
    expect(label(String(Date.now() - age)).nativeElement.textContent.trim()).toBe(text);
  });

  it('keeps itself up to date', () => {
    const fixture = label(Date.now());
    // The input isn't set again, so the new text can only come from the label's own clock.
    vi.advanceTimersByTime(5 * MINUTE);
    fixture.detectChanges();
    expect(fixture.nativeElement.textContent.trim()).toBe('5 minute(s) ago');
  });
});
