/*
 * Drives a paged list through its search box, pager and retry buttons, with the test in the
 * server's role. Nearly every step checks the query that was sent and then the rows and page on
 * show. The steps build on each other: the page, the last search and the text in the box carry
 * over from one to the next.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { PagedListComponent, pagedList } from '..';
import { answer, enter, press, provideRestTesting, refuse } from '../../../../testing';
import { DriverManagerService } from '../../backend/services';
import { DriverMessageBrokerService } from '../../drivers/driver-message-broker.service';

@Component({
  imports: [PagedListComponent],
  template: `
    <vk-paged-list search empty="No driver found" [of]="drivers">
      @for (driver of drivers.rows(); track driver.name) {
        <b>{{ driver.name }}</b>
      }
    </vk-paged-list>
  `,
})
class HostComponent {
  private readonly client = inject(DriverManagerService);
  readonly drivers = pagedList(
    (request) => this.client.fetchDriverList(request),
    inject(DriverMessageBrokerService),
  );
}

it('shows one page at a time of what the search box asks for', async () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const fixture = TestBed.createComponent(HostComponent);
  const { drivers } = fixture.componentInstance;
  const list: HTMLElement = fixture.nativeElement;
  const names = () => [...list.querySelectorAll('b')].map(({ textContent }) => textContent);
  // Pages count from 0 here and in the query, from 1 in `drivers.page()`. The total of 25 makes
  // three pages of ten.
  const reply = async (page: number, ...found: string[]) => {
    const records = found.map((name) => ({ name }));
    const { urlWithParams } = answer({ code: 200, data: { page, records, totalRecords: 25 } });
    await fixture.whenStable();
    return urlWithParams.split('?')[1];
  };

  drivers.getPage(1);
  expect(await reply(0, 'Asha')).toBe('p=0&ps=10&st=');

  await press(fixture, 'Next page');
  await press(fixture, 'Next page');
  // Neither page was answered yet: the second press counts on from the page asked for, not from
  // the one on show.
  expect(list.querySelector('[aria-current]')!.textContent!.trim()).toBe('3');
  await press(fixture, 'Clear');
  await reply(0, 'Asha');
  expect(list.querySelector('[aria-current]')!.textContent!.trim()).toBe('1');

  await enter(fixture, 'Search', 'ravi');
  await press(fixture, 'Page 3');
  // The old row stays until the new page comes.
  expect(names()).toEqual(['Asha']);
  expect(await reply(2, 'Ravi')).toBe('p=2&ps=10&st=ravi');
  expect([names(), drivers.page()]).toEqual([['Ravi'], 3]);

  // One of them was changed; what stands in the box was not searched for yet.
  await enter(fixture, 'Search', 'asha');
  // Repeats the last question, so "ravi" is sent although the box says "asha".
  drivers.refresh();
  refuse(500);
  await fixture.whenStable();
  expect(names()).toEqual(['Ravi']);
  await press(fixture, 'Try again');
  expect(await reply(2, 'Ravi B')).toBe('p=2&ps=10&st=ravi');
  expect([names(), drivers.page()]).toEqual([['Ravi B'], 3]);

  // Back from another screen.
  const next = TestBed.createComponent(HostComponent);
  // A second host takes page 3 and "ravi" from the shared broker. "asha" was not kept, as a place
  // is stored when a page is asked for.
  next.componentInstance.drivers.getPage();
  expect(await reply(2, 'Ravi B')).toBe('p=2&ps=10&st=ravi');
  next.destroy();

  // Of these there is but one page.
  await press(fixture, 'Page 2');
  // An empty page 1 with 4 records in total puts the last page at 0, which is then requested by
  // itself.
  answer({ code: 200, data: { page: 1, records: [], totalRecords: 4 } });
  expect(await reply(0, 'Asha')).toBe('p=0&ps=10&st=asha');
  expect([names(), drivers.page()]).toEqual([['Asha'], 1]);

  // Somebody was added while the user types.
  await enter(fixture, 'Search', 'rav');
  // "rav" differs from "asha", the last search, so it outlives the reset while the query goes out
  // without it.
  drivers.beginAnew();
  expect(await reply(0, 'Nina', 'Asha')).toBe('p=0&ps=10&st=');
  expect(drivers.searchText()).toBe('rav');

  const ended = vi.fn();
  drivers.getPage(2).subscribe({ complete: ended });
  await press(fixture, 'Clear');
  // The request for page 2 was replaced, yet its observable waits for the outcome of the newer
  // one, here a failure.
  expect(ended).not.toHaveBeenCalled();
  refuse(500);
  await fixture.whenStable();
  expect(ended).toHaveBeenCalled();
  expect([names(), list.querySelector('input')]).toEqual([[], null]);
  await press(fixture, 'Try again');
  expect(answer({ code: 405 }).urlWithParams).toMatch(/\?p=0&ps=10&st=$/);
  await fixture.whenStable();
  expect(list.textContent).toContain('No driver found');

  await enter(fixture, 'Search', 'r');
  drivers.getPage(1);
  refuse(500);
  await fixture.whenStable();
  await enter(fixture, 'Search', 'ravi');
  // The failed search was for "r"; as the box has changed since, this searches for "ravi" instead
  // of repeating it.
  await press(fixture, 'Try again');
  expect(await reply(0, 'Ravi')).toBe('p=0&ps=10&st=ravi');
});
