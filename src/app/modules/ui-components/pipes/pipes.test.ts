/*
 * Calls each pipe's transform directly, with no template around it, and checks the bare return
 * value. Only the address pipe needs an injection context, because a field of it injects
 * GoogleService, which is a fake here. The form hints are asked for again after each change of one
 * and the same form.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { defer, type Observable, of, throwError } from 'rxjs';

import { GoogleService } from '../../backend/services';
import {
  EmptyToDashPipe,
  GoogleAddressPipe,
  KontsToKmphPipe,
  NoticePipe,
  ValidateRegexPipe,
  ValidateRequiredPipe,
} from '..';

it.each([
  [null, '----'],
  ['', '----'],
  [0, '----'],
  ['0', '0'],
  [5, 5],
])('shows the cell %j as %j', (value, shown) => {
  expect(new EmptyToDashPipe().transform(value)).toBe(shown);
});

// The fraction is dropped, not rounded to the nearest: "10.2" knots are about 18.89 km/h and give
// 18.
it.each([
  [1, 1],
  [100, 185],
  ['10.2', 18],
  [-1, -2],
])('turns %j knots into %i km/h', (knots, kmh) => {
  expect(new KontsToKmphPipe().transform(knots)).toBe(kmh);
});

it('hands over the window to no link of a notice', () => {
  // Setting an attribute that is already there keeps its place, so the whole markup can be
  // compared.
  const link = (rel: string) => `Ask <a href="/shop" target="shop" rel="${rel}">us</a>`;
  expect(new NoticePipe().transform(link('opener'))).toBe(link('noopener'));
});

it('holds back the hints of a form until the user changes it', () => {
  const code = new FormControl('', [Validators.required, Validators.pattern('[0-9]+')]);
  const form = new FormGroup({ code, other: new FormControl('') });
  const hidden = () => [
    new ValidateRequiredPipe().transform(form, 'code'),
    new ValidateRegexPipe().transform(form, 'code'),
  ];
  expect(hidden()).toEqual([true, true]);
  // A dirty control makes its parent dirty, so the hint for the empty code appears though nobody
  // touched that field. Empty text passes the pattern.
  form.controls.other.markAsDirty();
  expect(hidden()).toEqual([false, true]);
  code.setValue('x');
  expect(hidden()).toEqual([true, false]);
});

describe('address of a point', () => {
  const found = { results: [{ formatted_address: '1 Main Road' }] };
  const none = { results: [] };
  const point = { latitude: 12.97, longitude: 77.59 };

  // Six requests are the first one and five retries.
  it.each([
    { answers: [found], address: '1 Main Road', requests: 1 },
    { answers: ['failure', none, found], address: '1 Main Road', requests: 3 },
    { answers: [none], address: '12.97°, 77.59°', requests: 6 },
  ])('is "$address" after $requests request(s)', ({ answers, address, requests }) => {
    let sent = 0;
    // A retry subscribes again to the same observable; without defer, sent would stay at 1 and the
    // answer would never change.
    const getAddress = (): Observable<unknown> =>
      defer(() => {
        const answer = answers[Math.min(sent++, answers.length - 1)];
        return answer === 'failure' ? throwError(() => answer) : of(answer);
      });
    TestBed.configureTestingModule({
      providers: [{ provide: GoogleService, useValue: { getAddress } }],
    });
    const pipe = TestBed.runInInjectionContext(() => new GoogleAddressPipe());

    const seen: string[] = [];
    pipe.transform(point)!.subscribe((text) => seen.push(text));
    expect({ seen, sent }).toEqual({ seen: [address], sent: requests });
    expect(pipe.transform({ ...point, latitude: 0 })).toBeNull();
  });
});
