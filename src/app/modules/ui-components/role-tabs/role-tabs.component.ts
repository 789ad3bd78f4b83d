import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  type Type,
  booleanAttribute,
  computed,
  inject,
  input,
  model,
} from '@angular/core';

import type { RoleKey } from '../../../entity';
import { UserService, mediaQuery } from '../../../utils';
import { DropDownDirective } from '../directives/drop-down.directive';

/** A tab and its content. Both exist only for users who may see them. */
export interface RoleTab {
  key: string;
  text: string;
  permission: RoleKey;
  component: Type<unknown>;
  /** Stands in the menu "More.." at the end of the bar. */
  inMenu?: boolean;
  /** Not for windows up to 1025 px; its content stays while the window shrinks. */
  wideOnly?: boolean;
}

/** What phones have in the place of the bar: a select with some of the tabs, in an order of its own. */
export interface PhoneTabs {
  keys: string[];
  /** What is left of them in windows below 576 px. */
  narrowest: string[];
}

/**
 * Tabs over the content of the active one, which is made anew each time it is chosen.
 *
 *     <vk-role-tabs label="Reports" [tabs]="tabs" [(active)]="activeTabKey" />
 */
@Component({
  selector: 'vk-role-tabs',
  imports: [DropDownDirective, NgComponentOutlet],
  templateUrl: './role-tabs.component.html',
  styleUrl: './role-tabs.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RoleTabsComponent {
  readonly label = input.required<string>();
  readonly tabs = input.required<RoleTab[]>();
  readonly active = model.required<string>();
  readonly phone = input<PhoneTabs>();
  readonly pills = input(false, { transform: booleanAttribute });

  private readonly isPhone = mediaQuery('(max-width: 767.98px)');
  private readonly isNarrowest = mediaQuery('(max-width: 575.98px)');
  private readonly roles = inject(UserService).getRoles;

  private readonly allowed = computed(() =>
    this.tabs().filter(({ permission }) => this.roles()?.includes(permission)),
  );
  protected readonly bar = computed(() => this.allowed().filter(({ inMenu }) => !inMenu));
  protected readonly menu = computed(() => this.allowed().filter(({ inMenu }) => inMenu));
  protected readonly isInMenu = computed(() =>
    this.menu().some(({ key }) => key === this.active()),
  );
  protected readonly hasMenu = computed(() => this.tabs().some(({ inMenu }) => inMenu));
  protected readonly choices = computed(() => {
    const phone = this.phone();
    if (!phone || !this.isPhone()) return null;
    return phone.keys
      .filter((key) => !this.isNarrowest() || phone.narrowest.includes(key))
      .flatMap((key) => this.allowed().filter((tab) => tab.key === key));
  });
  protected readonly open = computed(() => this.allowed().find(({ key }) => key === this.active()));
}
