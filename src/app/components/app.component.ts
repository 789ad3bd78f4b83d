import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import {
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
  RouterOutlet,
} from '@angular/router';
import {
  type Observable,
  filter,
  firstValueFrom,
  map,
  merge,
  of,
  retry,
  switchMap,
  timer,
} from 'rxjs';

import { isCodeMissing } from '../../platform/missing-code';
import type { NotificationDTO, TenantBootstrap } from '../entity';
import { ApplicationBackendService } from '../modules/backend/services/application-backend.service';
import { SESSION_TIMED_OUT, takeNotice } from '../modules/backend/services/session-end';
import {
  ApplicationLayoutService,
  NotificationUtilService,
  SignedInSession,
  TenantHelperService,
  ViewTable,
  enableBeforeEnter,
  keepFocus,
  pageEnds,
  signInRoute,
  startAnew,
  tenantFile,
} from '../utils';
import { needsSignIn } from './opened-address';
import { ToastAreaComponent } from './toast-area/toast-area.component';

/** How far the window is on its way to its first page. It is "stopped" where there is no tenant. */
type Start = 'loading' | 'stopped' | 'no sign-in' | 'done';

/** Pages that come sooner need no loader. */
const PATIENCE_MS = 300;

declare global {
  interface Window {
    /** Measures the layout again; for pages around the application. */
    ngResize?: () => void;
  }
}

/** The outermost view: loads what every page relies on, then makes room for the pages. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet, ToastAreaComponent],
  templateUrl: './app.component.html',
  styleUrl: './app.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly tenants = inject(TenantHelperService);
  private readonly viewTable = inject(ViewTable);
  private readonly router = inject(Router);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly errorHandler = inject(ErrorHandler);

  protected readonly startAnew = startAnew;
  protected readonly messages = signal<NotificationDTO[]>([]);
  protected readonly start = signal<Start>('loading');
  /** The next page is on its way, for another session. */
  protected readonly isOver = signal(false);
  /** Else the page asks for its own records at once, and shows when the tenant is known. */
  protected readonly mustSignIn = needsSignIn();
  protected readonly tenantCssUrl = signal<SafeResourceUrl | null>(null);
  /** The next page is still being fetched. */
  protected readonly isPageSlow = toSignal(
    toObservable(this.router.currentNavigation).pipe(
      switchMap((isUnderWay) =>
        isUnderWay ? timer(PATIENCE_MS).pipe(map(() => true)) : of(false),
      ),
    ),
  );
  /** Its code never came, or it was the first page, so that there is nothing to go back to. */
  protected readonly isPageMissing = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationError || event instanceof NavigationEnd),
      map(
        (event) =>
          event instanceof NavigationError &&
          (isCodeMissing(event.error) || !this.router.navigated),
      ),
    ),
  );

  constructor() {
    const toasts = inject(NotificationUtilService);
    toasts._message.pipe(takeUntilDestroyed()).subscribe((message) => {
      // The page says so itself, and offers the same.
      if (message.retry && this.isPageMissing()) return;
      // A message that shows already takes its old one's place.
      this.messages.update((shown) => [...shown.filter(isOther(message)), message]);
    });
    const session = inject(SignedInSession);
    // The next user of the window reads nothing of the last one.
    merge(toasts._settled, session.ended)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.messages.set([]));
    pageEnds.pipe(takeUntilDestroyed()).subscribe(() => {
      this.isOver.set(true);
      session.end();
    });
    if (takeNotice()) toasts.uiError(SESSION_TIMED_OUT);

    this.open(this.mustSignIn ? this.openSignIn() : this.openAddress());

    const layout = inject(ApplicationLayoutService);
    const application = inject(ApplicationRef);
    window.ngResize = () => {
      layout.calcHeight();
      application.tick();
    };
    keepFocus();
    enableBeforeEnter();
  }

  protected closeMessage(message: NotificationDTO): void {
    this.messages.update((shown) => shown.filter((other) => other !== message));
  }

  protected async retrySignIn(): Promise<void> {
    this.start.set('loading');
    this.start.set(await this.openSignIn());
  }

  private async open(firstPage: Promise<Start>): Promise<void> {
    const routes = this.read(this.backend.fetchApplicationRoutes());
    const tenant = await this.read(this.backend.fetchTenant());
    if (!isTenant(tenant)) return this.start.set('stopped');
    this.setTenantCss(tenant);
    this.tenants.setTenant(tenant);
    this.viewTable.setRoutes(await routes);
    // A slow phone draws what stands around the page first, and hears its user in between.
    await new Promise((resolve) => setTimeout(resolve));
    this.start.set(await firstPage);
  }

  /** The page that the window was opened on. */
  private async openAddress(): Promise<Start> {
    // Who is signed in can do without them for a while.
    this.backend
      .fetchTenantPolicies()
      .pipe(retry({ delay: 30_000 }))
      .subscribe((policies) => this.tenants.setPolicy(policies as string[]));
    this.router.initialNavigation();
    const isOver = (event: Event) => event instanceof NavigationEnd || isRefusal(event);
    const end = await firstValueFrom(this.router.events.pipe(filter(isOver)));
    // The session ended while the page started: there is no screen to stay on.
    return isRefusal(end) ? this.openSignIn() : 'done';
  }

  /** The policy list names the sign-in screen. */
  private async openSignIn(): Promise<Start> {
    const policies = await this.read(this.backend.fetchTenantPolicies());
    if (!policies) return 'no sign-in';
    this.tenants.setPolicy(policies as string[]);
    await this.router.navigateByUrl(signInRoute(policies), { replaceUrl: true });
    return 'done';
  }

  /** Nothing where the request fails, of which a toast tells. */
  private read<T>(request: Observable<T>): Promise<T | void> {
    return firstValueFrom(request, { defaultValue: undefined }).catch((failure) =>
      this.errorHandler.handleError(failure),
    );
  }

  private setTenantCss({ tenant }: TenantBootstrap): void {
    const address = tenantFile(tenant, 'css/default.css');
    this.tenantCssUrl.set(this.sanitizer.bypassSecurityTrustResourceUrl(address));
  }
}

function isTenant(answer: unknown): answer is TenantBootstrap {
  return !!(answer as Partial<TenantBootstrap> | null | undefined)?.tenant;
}

function isRefusal(event: Event): boolean {
  return (
    event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected
  );
}

const isOther = (message: NotificationDTO) => (shown: NotificationDTO) =>
  shown.summary !== message.summary ||
  shown.detail !== message.detail ||
  shown.severity !== message.severity;
