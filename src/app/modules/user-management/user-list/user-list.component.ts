/*
 * Lists users in a table and starts the editing of one. At the start it asks with the id that
 * `getCurrentId('data')` gives: an id loads that one user, none loads the signed-in user's own.
 * After an addition it asks again without an id. Editing goes through the message service, which
 * carries the id to the form in the flap, so list and form don't know each other.
 */
import { formatNumber } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { map } from 'rxjs';

import type { Id, StateHandOver, SubUser } from '../../../entity';
import { ApplicationLayoutService, nameOf } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { UserManagementService } from '../../backend/services';
import { ToolbarUtil } from '../../common/services/toolbar-util';
import type { Column } from '../../ui-components/data-table/column';
import {
  CellDirective,
  DataTableComponent,
} from '../../ui-components/data-table/data-table.component';
import { ShowAuthedDirective } from '../../ui-components/directives/show-authed.directive';
import { afterCommands, latest } from '../../ui-components/latest/latest';
import { OldNoticeComponent } from '../../ui-components/latest/old-notice.component';
import { LoadStateComponent } from '../../ui-components/load-state/load-state.component';

import { UserManangementMessagesService } from '../user-manangement-messages.service';

/** The signed-in user's own users, or the one whom another view asks for. */
@Component({
  selector: 'vk-user-list',
  imports: [
    CellDirective,
    DataTableComponent,
    LoadStateComponent,
    OldNoticeComponent,
    ShowAuthedDirective,
  ],
  templateUrl: './user-list.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserListComponent {
  private readonly client = inject(UserManagementService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly views = inject(StateDataResolverService);
  private readonly messages = inject(UserManangementMessagesService);

  /**
   * A template reaches the members of its class, not the imports of the module, so both functions
   * are repeated as fields.
   */
  protected readonly nameOf = nameOf;
  protected readonly tariffOf = tariffOf;
  protected readonly columns: Column<SubUser>[] = [
    { header: 'Full Name', text: ({ profile }) => nameOf(profile) },
    { header: 'Mobile Number', text: ({ mobile }) => mobile },
    { header: 'Email Id', text: ({ email }) => email },
    { header: 'Company Name', text: ({ companyName }) => companyName },
    { header: 'Tariff', text: tariffOf },
    {
      header: 'Options',
      align: 'end',
      // An arrow function, so that `this` is still the component when the table calls it.
      edit: (user) => this.editUser(user),
      idOf: ({ userId }) => userId,
      nameOf: ({ profile }) => nameOf(profile),
    },
  ];
  /**
   * Gives the table a list in both cases: a single user is wrapped in an array, and an answer
   * without a user becomes an empty one.
   */
  protected readonly users = latest(
    (userId: Id | null) =>
      userId
        ? this.client.getOneUser(userId).pipe(map((user) => (user ? [user] : [])))
        : this.client.getMyUsers(),
    afterCommands,
  );
  /** A page that draws thousands of rows at once stands still for seconds. */
  protected readonly isLong = computed(() => (this.users.value()?.length ?? 0) > 100);

  constructor() {
    // `link` is the name that `USER_MANAGEMENT_COMPONENT_BUS` gives the form; a new name has to be
    // set in both places.
    inject(ToolbarUtil).addItem({
      label: 'Add',
      icon: 'fa-plus-circle',
      type: 'flap',
      link: 'AddUserComponent',
    });
    this.users.ask(this.views.getCurrentId('data'));
    // A new user is not the one whom the other view asked for.
    this.messages.onAdded(() => this.users.ask(null));
  }

  private editUser({ userId }: SubUser): void {
    // The id is handed over before the flap opens, because the form asks for it in its
    // constructor.
    this.messages.setEditUser(userId);
    this.layout.openFlap('UpdateUserComponent');
  }

  protected goToStudent({ userId }: SubUser): void {
    this.views.gotoState('student', { key: 'student-list', data: userId } satisfies StateHandOver);
  }
}

/** Rupees per device: "1,234.50". */
function tariffOf({ tariff }: SubUser): string {
  // A missing or unreadable tariff counts as 0 and shows as "0.00", since NaN is falsy too. The
  // format keeps at least one digit before the point and exactly two after it, so 1234.5 becomes
  // "1,234.50". Angular has 'en-US' built in, so no locale data must be registered.
  return formatNumber(Number(tariff) || 0, 'en-US', '1.2-2');
}
