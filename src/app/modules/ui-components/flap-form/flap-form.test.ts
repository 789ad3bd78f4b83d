/*
 * Checks that a form in the left flap sends one request at a time, and that a success closes the
 * flap only while its screen exists. An injector of its own stands for the screen: destroying it
 * runs the `DestroyRef` callback that `submission` registers.
 */
import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { ApplicationLayoutService } from '../../../utils';
import { flapForm } from './flap-form';

it.each([
  { userStays: true, flap: 'closes' },
  { userStays: false, flap: 'stays with the next form' },
])('sends once; the flap $flap', ({ userStays }) => {
  const hideLeftFlap = vi.spyOn(TestBed.inject(ApplicationLayoutService), 'hideLeftFlap');
  const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const form = screen.runInContext(flapForm);
  const request = new Subject<string>();
  const saved = vi.fn();
  form.submit(request, saved);
  // The first request is still open, so this call gets `EMPTY` and subscribes to nothing.
  // Otherwise `saved` would run twice, as both calls share one Subject.
  form.submit(request, saved);
  if (!userStays) screen.destroy();
  request.next('id');
  request.complete();

  expect(saved.mock.calls).toEqual([['id']]);
  expect(hideLeftFlap).toHaveBeenCalledTimes(userStays ? 1 : 0);
  expect(form.isSubmitting()).toBe(false);
});
