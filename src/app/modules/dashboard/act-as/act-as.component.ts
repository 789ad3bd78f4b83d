/*
 * Lets a user pick one of their own users and opens the application for that one in a new window.
 * `showActAs` asks for the list; `beginActAs` trades the choice for a token, starts a session with
 * it and hands the session's address to the page opener. The outcome ends in a toast. In a window
 * that already acts for somebody, the constructor also fetches who signed in.
 */
import { ChangeDetectionStrategy, Component, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map, tap } from 'rxjs';

import type { UserProfile } from '../../../entity';
import {
  ActAsService,
  CookieHelperService,
  NotificationUtilService,
  SESSION_KEY,
  nameOf,
} from '../../../utils';
import { ApplicationBackendService } from '../../backend/services';
import { ownProfile, ownUsers } from '../../common';
import {
  BusyButtonComponent,
  LoadStateComponent,
  ModalComponent,
  PageOpenerService,
  submission,
} from '../../ui-components';

/** Says who is signed in, and opens the application as one of the user's own users. */
@Component({
  selector: 'vk-act-as',
  imports: [BusyButtonComponent, LoadStateComponent, ModalComponent],
  templateUrl: './act-as.component.html',
  styleUrl: './act-as.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActAsComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly actAs = inject(ActAsService);
  private readonly pages = inject(PageOpenerService);
  private readonly sending = submission();

  protected readonly nameOf = nameOf;
  protected readonly own = ownProfile();
  protected readonly user = this.own.value;
  /** In an act-as window: who signed in, whoever is acted as. */
  protected readonly rootUser = signal<UserProfile | undefined>(undefined);
  protected readonly actAsFormVisible = signal(false);
  protected readonly myUsers = ownUsers();
  /** Each list begins without a choice. */
  protected readonly selectedUser = linkedSignal({
    source: this.myUsers.request.state,
    // A change of the request's state resets the choice, so that an id picked from an earlier list
    // doesn't linger.
    computation: () => '',
  });
  protected readonly loadingUserToken = this.sending.isSubmitting;

  constructor() {
    // `fetchRootUser` uses `inject` and a bare `takeUntilDestroyed()`. Both need an injection
    // context, so it has to be called during construction.
    if (this.actAs.isActingAs()) this.fetchRootUser();
  }

  protected showActAs(): void {
    this.actAsFormVisible.set(true);
    this.myUsers.request.ask();
  }

  protected hideActAs(): void {
    this.actAsFormVisible.set(false);
  }

  protected beginActAs(): void {
    // The choice is held as text, so a userId of 7 is compared as '7'. Without a match nothing is
    // sent.
    const user = this.myUsers.known().find(({ userId }) => `${userId}` === this.selectedUser());
    if (!user) return;
    const name = nameOf(user.profile);
    let slot: number | undefined;
    let isOpen = false;
    // Runs on error and on completion alike, and does nothing once a window is open. Otherwise it
    // ends the session that was begun and warns. `slot` stays undefined if the token never came;
    // the comparison with undefined lets a slot of 0 count too.
    const giveUp = () => {
      if (isOpen) return;
      if (slot !== undefined) this.actAs.endSession(slot);
      this.toasts.uiWarn({ summary: 'Error', detail: `Unable to open dashboard for ${name}` });
    };
    const session = this.backend.getActAsToken({ userId: user.userId }).pipe(
      map((token) => {
        const begun = this.actAs.beginNewSessionWithToken(token);
        slot = begun.slot;
        return begun.address;
      }),
    );
    // `next` sets `isOpen` before completion calls `giveUp`, so a stream that completes without a
    // value is treated as a window that didn't open.
    const opened = this.pages
      .openFound(session, 'Loading', 'scrollbars=yes,resizable=yes')
      .pipe(tap({ next: () => (isOpen = true), error: giveUp, complete: giveUp }));
    this.sending.submit(opened, () => {
      this.hideActAs();
      const detail = `Session started for ${name} in new window`;
      this.toasts.uiSuccess({ summary: 'Success', detail });
    });
  }

  private fetchRootUser(): void {
    const token = inject(CookieHelperService).fetch(SESSION_KEY);
    this.backend
      .fetchUserOf(token)
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: (user) => this.rootUser.set(user),
        // The name is an addition; without it the strip tells whom the window acts for.
        error: () => undefined,
      });
  }
}
