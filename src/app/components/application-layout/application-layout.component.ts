import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  ErrorHandler,
  afterEveryRender,
  afterRenderEffect,
  computed,
  effect,
  inject,
  outputBinding,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import {
  type Event as RouterEvent,
  NavigationEnd,
  NavigationStart,
  Router,
  RouterLink,
  RouterLinkActive,
  RouterOutlet,
} from '@angular/router';
import { type Observable, debounceTime, map } from 'rxjs';

import { environment } from '../../../environments/environment';
import { listenForPush } from '../../../platform/push';
import { GenerateViewComponent } from '../../core/framework-core';
import type { Id } from '../../entity';
import { ApplicationBackendService, UserManagementService } from '../../modules/backend/services';
import { FooterComponent } from '../../modules/common/footer/footer.component';
import { UrlModifierPipe } from '../../modules/common/pipes/url-modifier.pipe';
import { ToolbarUtil } from '../../modules/common/services/toolbar-util';
import { ToolbarComponent } from '../../modules/common/toolbar/toolbar.component';
import { LayerDirective } from '../../modules/ui-components/directives/layer.directive';
import {
  ActAsService,
  ApplicationLayoutService,
  NotificationUtilService,
  ReqInterceptorService,
  SignedInSession,
  UserProfileService,
  UserService,
  ViewTable,
  focusPlace,
  ignoreSecondPress,
  isSending,
  isWide,
  mediaQuery,
  onCloseRequest,
  returnFocus,
} from '../../utils';

import { keepTyped } from './keep-typed';
import { sessionInDoubt } from './session-in-doubt';

/** A request that the whole frame rests on. */
type Asset = 'profile' | 'permissions';

/** How long a known user waits for his permissions. What they add later pushes other things away. */
const PATIENCE_MS = 2000;

/** The frame around every signed-in view. */
@Component({
  selector: 'vk-application-layout',
  imports: [
    FooterComponent,
    GenerateViewComponent,
    LayerDirective,
    RouterLink,
    RouterLinkActive,
    RouterOutlet,
    ToolbarComponent,
    UrlModifierPipe,
  ],
  templateUrl: './application-layout.component.html',
  styleUrl: './application-layout.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(window:resize)': 'widen()' },
})
export class ApplicationLayoutComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly profiles = inject(UserProfileService);
  private readonly users = inject(UserService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly destroyRef = inject(DestroyRef);
  private userId?: Id;

  protected readonly ignoreSecondPress = ignoreSecondPress;
  protected readonly isQVN = environment.appId === 'QVN';
  protected readonly actingAs = inject(ActAsService).isActingAs();
  /** There is only a spinner until the permissions are known, or the profile is for a while. */
  protected readonly isLoading = signal(true);
  protected readonly views = inject(ViewTable);
  protected readonly missing = signal<Asset[]>([]);
  protected readonly isInDoubt = sessionInDoubt(() => this.userId);

  protected readonly toolBarButtons = toSignal(
    inject(ToolbarUtil).toolbarItemsObserber.pipe(map((items) => [...items])),
    { initialValue: [] },
  );
  // Screens publish it while they are being drawn, so it takes effect a turn later.
  protected readonly showMap = toSignal(this.layout.globalMap.pipe(debounceTime(0)), {
    initialValue: false,
  });
  protected readonly hideMapOnMobile = signal(true);
  /** Nobody fetches a map that is out of sight; once seen, it stays. */
  protected readonly isMapWanted = signal(isWide());

  protected readonly leftFlap = toSignal(this.layout.getLeftFlap(), { initialValue: false });
  private readonly bar = viewChild(ToolbarComponent);
  /** The menu folds and the map lies over the view. */
  private readonly isNarrow = mediaQuery('(max-width: 767.98px)');
  /** To lock a long view takes a phone longer than to unfold the menu, which comes first. */
  private readonly isMenuDrawn = toSignal(
    toObservable(computed(() => !!this.bar()?.isMenuOpen())).pipe(debounceTime(50)),
  );
  /** What lies over the rest of the frame, which can't be reached meanwhile. */
  protected readonly over = computed(() => {
    if (this.leftFlap()) return 'flap';
    if (!this.isNarrow()) return undefined;
    if (!this.hideMapOnMobile()) return 'map';
    return this.bar()?.isMenuOpen() && this.isMenuDrawn() ? 'menu' : undefined;
  });
  protected readonly profileBindings = [
    outputBinding('closeProfile', () => this.bar()?.toggleProfile()),
  ];
  private readonly content = viewChild<ElementRef<HTMLElement>>('content');
  /** It scrolls and holds no control, so that the tab key has to stop at the whole. */
  protected readonly isLongText = signal(false);
  private readonly flap = viewChild<ElementRef<HTMLElement>>('flap');
  private readonly map = viewChild<ElementRef<HTMLElement>>('map');
  protected readonly widget = toSignal(this.layout.getLeftFlapWidget(), { initialValue: '' });
  /** Said aloud: who can't see the screen hears so that another one, or a form, is there. */
  protected readonly viewName = signal('');
  protected readonly flapName = signal('');

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => this.follow(event));
    this.profiles.forget();
    // Whoever has read it: a screen may have been luckier.
    this.profiles
      .getProfile()
      .pipe(takeUntilDestroyed())
      .subscribe(({ userid }) => {
        this.userId = userid;
        this.missing.update((missing) => missing.filter((asset) => asset !== 'profile'));
      });
    this.users.beginSession(inject(ReqInterceptorService).getCookie());
    this.loadAsset();
    this.registerForPush();
    keepTyped();

    effect((onCleanup) => {
      const content = this.content()?.nativeElement;
      if (!content) return;
      const resized = new ResizeObserver(() =>
        this.isLongText.set(
          content.scrollHeight > content.clientHeight &&
            !content.querySelector('a[href], :enabled, [tabindex="0"]'),
        ),
      );
      [content, ...content.children].forEach((element) => resized.observe(element));
      onCleanup(() => resized.disconnect());
    });

    afterRenderEffect((onCleanup) => {
      if (this.over()) onCleanup(onCloseRequest(() => this.turnAway()));
    });

    // The focus goes into the flap or the map, and back to where it was.
    afterRenderEffect((onCleanup) => {
      const cover = this.over() === 'map' ? this.map() : this.flap();
      if (!cover) return;
      ignoreSecondPress();
      const opener = focusPlace();
      cover.nativeElement.focus();
      onCleanup(() => returnFocus(opener));
    });

    afterEveryRender({
      read: () => {
        this.viewName.set(headingOf(this.content()));
        this.flapName.set(headingOf(this.flap()));
      },
    });

    const session = inject(SignedInSession);
    this.destroyRef.onDestroy(() => session.end());
  }

  protected loadAsset(): void {
    this.missing.set([]);
    this.load('profile', this.backend.fetchUserProfile(), (profile) =>
      this.profiles.setProfile(profile),
    );
    this.load('permissions', this.backend.fetchUserRoles(), (roles) =>
      this.users.setUserRoles(roles),
    );
  }

  protected widen(): void {
    if (isWide()) this.isMapWanted.set(true);
  }

  protected showMapMobile(): void {
    this.hideMapOnMobile.set(false);
    this.isMapWanted.set(true);
  }

  protected hideMapMobile(): void {
    this.hideMapOnMobile.set(true);
  }

  protected openFlap(widget: string): void {
    this.layout.openFlap(widget);
  }

  protected hide(): void {
    if (this.leftFlap()) this.layout.hideLeftFlap();
  }

  protected turnAway(): void {
    if (this.over() === 'menu') this.bar()?.fold();
    else if (this.over() === 'map') this.hideMapMobile();
    else if (!isSending(this.flap()?.nativeElement)) this.hide();
  }

  private follow(event: RouterEvent): void {
    if (event instanceof NavigationStart) this.hideMapMobile();
    // The content scrolls in place of the window, and is full again before it gets shorter.
    if (event instanceof NavigationEnd) this.content()?.nativeElement.scrollTo(0, 0);
  }

  private load<T>(asset: Asset, request: Observable<T>, take: (answer: T) => void): void {
    request.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({
      next: take,
      error: (error) => {
        this.missing.update((missing) => [...missing, asset]);
        if (asset === 'profile') this.profiles.isMissing.set(true);
        this.show(asset);
        this.errorHandler.handleError(error);
      },
      complete: () => this.show(asset),
    });
  }

  private show(after: Asset): void {
    if (after === 'permissions') this.isLoading.set(false);
    else setTimeout(() => this.isLoading.set(false), PATIENCE_MS);
  }

  private registerForPush(): void {
    const users = inject(UserManagementService);
    const toasts = inject(NotificationUtilService);
    const stop = listenForPush(environment, {
      token: (token) => users.sendUserTokenToServer(token).subscribe(),
      message: ({ notification }) => {
        if (!notification) return;
        toasts.uiInfo({ summary: notification.title, detail: notification.body });
      },
    });
    this.destroyRef.onDestroy(stop);
  }
}

function headingOf(part: ElementRef<HTMLElement> | undefined): string {
  return part?.nativeElement.querySelector('h1, h2')?.textContent?.trim() ?? '';
}
