import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  TemplateRef,
  afterNextRender,
  computed,
  contentChild,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  NavigationEnd,
  NavigationSkipped,
  NavigationStart,
  Router,
  RouterLink,
  RouterLinkActive,
} from '@angular/router';
import { type Observable, catchError, of, tap } from 'rxjs';

import {
  ActAsService,
  ApplicationLayoutService,
  CookieHelperService,
  SESSION_KEY,
  TenantHelperService,
  UserProfileService,
  UserService,
  holdsPolicy,
  signInRoute,
  startNextPage,
} from '../../../utils';
import {
  AlertManagerService,
  ApplicationBackendService,
  terminateSession,
} from '../../backend/services';
import { ConfirmDialogService } from '../../ui-components/confirm-dialog/confirm-dialog.service';
import { DropDownDirective } from '../../ui-components/directives/drop-down.directive';
import { ShowAuthedDirective } from '../../ui-components/directives/show-authed.directive';
import { latest } from '../../ui-components/latest/latest';
import { UrlModifierPipe } from '../pipes/url-modifier.pipe';
import { ADMIN_VIEWS, MAIN_VIEWS } from './menu';
import { ProfilePanelComponent } from './profile-panel/profile-panel.component';
import { PLACEHOLDER, shown } from './shown-profile';

/** The top bar. The template inside its element is the profile editor, made when its panel opens. */
@Component({
  selector: 'vk-toolbar',
  imports: [
    DropDownDirective,
    NgTemplateOutlet,
    ProfilePanelComponent,
    RouterLink,
    RouterLinkActive,
    ShowAuthedDirective,
    UrlModifierPipe,
  ],
  templateUrl: './toolbar.component.html',
  styleUrl: './toolbar.component.scss',
  host: { '[class.no-alerts]': '`${countText()}` === "0"' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly alerts = inject(AlertManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly actAs = inject(ActAsService);
  private readonly store = inject(CookieHelperService);
  private readonly users = inject(UserService);
  private readonly router = inject(Router);

  protected readonly mainViews = MAIN_VIEWS;
  protected readonly adminViews = ADMIN_VIEWS;
  protected readonly editor = contentChild.required(TemplateRef);
  private readonly bar = viewChild.required<ElementRef<HTMLElement>>('bar');
  private readonly menuToggle = viewChild.required<ElementRef<HTMLElement>>('menuToggle');

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  protected readonly profile = signal(PLACEHOLDER);
  private readonly count = latest(() =>
    // A number beside a menu entry is worth no message.
    this.alerts.fetchNotificationsCount().pipe(catchError(() => of({ totalRecords: '?' }))),
  );
  protected readonly countText = computed(() => this.count.value()?.totalRecords);
  protected readonly isProfile = signal(false);
  /** The panel can't be closed by its button: the user has to enter a name first, if he may. */
  protected readonly isClosedProfile = computed(
    () => !this.profile().firstname && !!this.users.getRoles()?.includes('FETCH_USER_PROFILE'),
  );
  /** Of the menu that narrow windows fold. */
  readonly isMenuOpen = signal(false);
  /** The sign-in screen; unknown until the tenant's policies are. */
  private login?: string;

  constructor() {
    inject(TenantHelperService)
      .isPolicy.pipe(takeUntilDestroyed())
      .subscribe((policy) => {
        if (!policy) return;
        this.login = signInRoute(policy);
        if (holdsPolicy(policy, 'INAPP_NOTIFICATION')) this.fetchNotificationCountForToday();
      });
    inject(UserProfileService)
      .getProfile()
      .pipe(takeUntilDestroyed())
      .subscribe((profile) => this.profile.set(shown(profile)));
    effect(() => this.isClosedProfile() && this.isProfile.set(true));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // A tap on the entry of the shown view leads nowhere, but is a choice all the same.
      if (event instanceof NavigationStart || event instanceof NavigationSkipped) this.fold();
      // The browser's Back: the view it leads to would come unseen, under the panel.
      if (event instanceof NavigationStart && !this.isClosedProfile()) this.isProfile.set(false);
      if (event instanceof NavigationEnd) this.count.refresh();
    });
    const layout = inject(ApplicationLayoutService);
    afterNextRender(() => layout.setToolbarHeight(this.bar().nativeElement.offsetHeight));
  }

  toggleProfile(): void {
    this.isProfile.update((isOpen) => !isOpen);
  }

  protected toggleMenu(): void {
    this.isMenuOpen.update((isOpen) => !isOpen);
  }

  /** What had the focus is about to be hidden. */
  fold(): void {
    if (!this.isMenuOpen()) return;
    this.isMenuOpen.set(false);
    this.menuToggle().nativeElement.focus();
  }

  protected fetchNotificationCountForToday(): void {
    this.count.ask();
  }

  protected callLogout(): void {
    this.dialogs.confirm({
      title: 'Alert',
      content: 'Are you sure you wish to Logout?',
      run: () => this.logout(),
    });
  }

  private logout(): Observable<unknown> {
    const slot = this.actAs.getActingNum();
    return this.backend
      .logout()
      .pipe(tap(() => (slot === null ? this.leave() : this.closeWindow(slot))));
  }

  private leave(): void {
    this.store.remove(SESSION_KEY);
    this.users.clearUserRoles();
    const { login } = this;
    // The dialog goes first. Without the policies the start-up finds the way.
    setTimeout(() => (login ? this.router.navigateByUrl(login) : terminateSession()), 10);
  }

  private closeWindow(slot: number): void {
    this.actAs.endSession(slot);
    window.close();
    // Browsers only close windows that a page has opened.
    if (!window.closed) startNextPage('#/nosession');
  }
}
