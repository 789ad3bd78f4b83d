/*
 * Runs real navigations through the three session guards against tokens put into localStorage,
 * then checks which slots the act-as service hands out and clears. Tokens are stored before the
 * harness opens an address, because the guards look them up during the navigation. The url the
 * router ends on tells whether a guard let it in, redirected it or cancelled it.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';

import { ActAsAuthorizerGuard, ActAsService, AppGuard, LoginGuard } from '.';

describe('session guards', () => {
  beforeEach(() => {
    localStorage.clear();
    // windowSlot() falls back to the hash when it gets no address, so a leftover one would count
    // as a slot.
    location.hash = '';
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'identity/login', canActivate: [LoginGuard], children: [] },
          { path: 'app/:viewKey', canActivate: [AppGuard], children: [] },
          { path: ':sid/app/:viewKey', canActivate: [ActAsAuthorizerGuard], children: [] },
        ]),
      ],
    });
  });

  // A refusal by AppGuard cancels the navigation and leaves "/". In the last case two guards act:
  // slot 2 has no token, so the way leads to /app/dashboard, where AppGuard finds no auth-token
  // either.
  it.each([
    { stored: ['auth-token'], opened: '/app/trips', shown: '/app/trips' },
    { stored: ['acting_0'], opened: '/app/trips', shown: '/' },
    { stored: ['acting_0'], opened: '/identity/login', shown: '/identity/login' },
    { stored: ['auth-token'], opened: '/identity/login', shown: '/app/vehicles' },
    { stored: ['acting_0'], opened: '/0/app/trips', shown: '/0/app/trips' },
    { stored: ['acting_7'], opened: '/07/app/trips', shown: '/07/app/trips' },
    { stored: ['auth-token', 'acting_1'], opened: '/2/app/trips', shown: '/app/dashboard' },
    { stored: ['auth-token', 'acting_1'], opened: '/x/app/trips', shown: '/app/dashboard' },
    { stored: ['acting_1'], opened: '/2/app/trips', shown: '/' },
  ])('with $stored stored, $opened shows $shown', async ({ stored, opened, shown }) => {
    for (const key of stored) localStorage.setItem(key, 'token');
    await RouterTestingHarness.create(opened);
    expect(TestBed.inject(Router).url).toBe(shown);
  });

  it('keeps each act-as session in the lowest free slot, and ends them all at once', () => {
    const actAs = TestBed.inject(ActAsService);
    for (const key of ['auth-token', 'acting_0', 'acting_2', 'acting_12']) {
      localStorage.setItem(key, 'old');
    }

    const address = `${location.origin}/#/1/app/dashboard`;
    // Slots 0, 2 and 12 are taken, which leaves 1 as the lowest free one.
    expect(actAs.beginNewSessionWithToken('new')).toEqual({ slot: 1, address });
    expect(localStorage.getItem('acting_1')).toBe('new');

    actAs.endAllSessions();
    expect(Object.keys(localStorage)).toEqual(['auth-token']);
  });
});
