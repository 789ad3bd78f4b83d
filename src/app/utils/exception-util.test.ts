/*
 * Hands the handler one thrown value per case and compares the toast that comes out on the bus, or
 * `undefined` where it has to stay silent. The bus is a plain `Subject`, which replays nothing, so
 * each case subscribes before it throws. Delivery is synchronous, and nothing needs to be awaited.
 */
import { TestBed } from '@angular/core/testing';

import type { NotificationDTO } from '../entity';
import { ExceptionUtil } from './exception-util';
import { NotificationUtilService } from './notification-util.service';

const toast = (severity: string, summary: string, detail: string) => ({
  severity,
  summary,
  detail,
});

const FAULT = toast(
  'error',
  'ERROR',
  'Something went wrong here. Please try again, or reload the page.',
);

// A summary of 403 silences the failure before its status counts, so 500 beside it shows nothing.
// Any other status but 0 ends there too, with a toast from 500 up; 0 is falsy and goes on to the
// message. A message of 301 characters becomes "Error", while a detail of that length stays whole.
it.each([
  [{ summary: 'Error', detail: 'No route', severiry: null }, toast('error', 'Error', 'No route')],
  [{ summary: 403, status: 500 }, undefined],
  [{ status: 404, message: 'Not found' }, undefined],
  [{ status: 503 }, toast('error', 'Server Error 503', 'Something happened on server')],
  [{ status: 0, message: 'Offline' }, toast('error', 'ERROR', 'Offline')],
  [{ code: 'E1', summary: 'S', message: 'M', detail: 'D' }, toast('error', 'E1', 'M')],
  [{ severiry: 'info' }, toast('info', 'Info', 'No Message')],
  ['Please provide a password', toast('error', 'ERROR', 'Please provide a password')],
  ['', toast('error', 'ERROR', 'Invalid Operation')],
  [{ message: 'x'.repeat(300) }, toast('error', 'ERROR', 'x'.repeat(300))],
  [{ message: 'x'.repeat(301) }, toast('error', 'ERROR', 'Error')],
  [{ detail: 'x'.repeat(301) }, toast('error', 'ERROR', 'x'.repeat(301))],
  [
    new TypeError('Failed to fetch dynamically imported module: http://fleet.test/chunk-7.js'),
    {
      ...toast(
        'error',
        'ERROR',
        'A part of the application could not be loaded. Please try again.',
      ),
      retry: expect.any(Function),
    },
  ],
  [new TypeError('c is not iterable'), FAULT],
  [new Error('Invalid LatLng object: (NaN, 5)'), FAULT],
  [new DOMException('The operation is insecure', 'SecurityError'), FAULT],
  [new Error('Uncaught: ResizeObserver loop limit exceeded'), undefined],
  [undefined, undefined],
])('tells of %j', (thrown, expected) => {
  let shown: NotificationDTO | undefined;
  TestBed.inject(NotificationUtilService)._message.subscribe((message) => (shown = message));
  TestBed.inject(ExceptionUtil).handleError(thrown);
  expect(shown).toEqual(expected);
});
