import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';

import { terminateSession } from '../../modules/backend/services/session-end';
import { CookieHelperService, SESSION_KEY } from '../../utils';

/** What an act-as window shows once its session is over. */
@Component({
  selector: 'vk-session-terminated',
  imports: [RouterLink],
  template: `
    <main class="box">
      <p class="face" aria-hidden="true">:(</p>
      <h1 class="h2">Oops<br /><small>This session is terminated due to inactivity.</small></h1>
      <p>
        You can click <a routerLink="/app/dashboard" (click)="leaveSignedOut()">here</a> to go to
        home.
      </p>
    </main>
  `,
  styleUrl: './session-terminated.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SessionTerminatedComponent {
  private readonly store = inject(CookieHelperService);

  /** Who has signed out meanwhile has no home: the page starts anew, at its sign-in screen. */
  protected leaveSignedOut(): void {
    if (!this.store.fetch(SESSION_KEY)) terminateSession();
  }
}
