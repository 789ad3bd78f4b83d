/*
 * Draws a form's heading from the projected content, with a button beside it that returns to the
 * phonebook.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { ApplicationLayoutService } from '../../utils';

/** The heading of a form with the way back to the phonebook: `<vk-back>Add Contact</vk-back>`. */
@Component({
  selector: 'vk-back',
  template: `
    <h2><ng-content /></h2>
    <button type="button" class="btn btn-link btn-sm" (click)="goBack()">
      <i class="fa fa-chevron-left" aria-hidden="true"></i> Back
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      margin-bottom: 1rem;
      border-bottom: 1px solid var(--vk-line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackComponent {
  private readonly layout = inject(ApplicationLayoutService);

  /**
   * Puts the dashboard in the left flap by its widget name. It asks nothing first, so input not
   * yet saved is not held back here.
   */
  protected goBack(): void {
    this.layout.setLeftFlapWidget('PhonebookDashboardComponent');
  }
}
