import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** Frame of the pages that people open from a mail or a message: a picture and a side panel. */
@Component({
  selector: 'vk-iam',
  imports: [RouterOutlet],
  template: `
    <div class="picture"></div>
    <div class="veil"></div>
    <main class="panel"><router-outlet /></main>
  `,
  styleUrl: './iam.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IamComponent {}
