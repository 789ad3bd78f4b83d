import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';

/** What an act-as window shows once its session is over. */
@Component({
  selector: 'vk-session-terminated',
  imports: [RouterLink],
  template: `
    <main class="box">
      <h1 aria-hidden="true">:(</h1>
      <h2>Oops<br /><small>This session is terminated due to inactivity.</small></h2>
      <p>You can click <a routerLink="/app/dashboard">here</a> to go to home.</p>
    </main>
  `,
  styleUrl: './session-terminated.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SessionTerminatedComponent {}
