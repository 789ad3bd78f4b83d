import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
  RouterOutlet,
} from '@angular/router';
import { filter, finalize, map, of, retry, switchMap, throwError, timer } from 'rxjs';

import type { NotificationDTO, TenantBootstrap } from '../entity';
import { ApplicationBackendService } from '../modules/backend/services/application-backend.service';
import { SESSION_TIMED_OUT, takeNotice } from '../modules/backend/services/session-end';
import {
  ApplicationLayoutService,
  NotificationUtilService,
  TenantHelperService,
  ViewTable,
  isCodeMissing,
  keepFocus,
  keepNumbers,
  signInRoute,
  startAnew,
  tenantFile,
} from '../utils';
import { needsSignIn } from './opened-address';
import { ToastAreaComponent } from './toast-area/toast-area.component';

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

  protected readonly startAnew = startAnew;
  protected readonly messages = signal<NotificationDTO[]>([]);
  protected readonly isLoading = signal(true);
  protected readonly isError = signal(false);
  protected readonly tenantCssUrl = signal<SafeResourceUrl | null>(null);
  /** What a signed-out window waits for: the policy list names its sign-in screen. */
  protected readonly signIn = signal<'waiting' | 'failed' | null>(needsSignIn() ? 'waiting' : null);
  /** The next page is still being fetched. */
  protected readonly isPageSlow = toSignal(
    toObservable(this.router.currentNavigation).pipe(
      switchMap((isUnderWay) =>
        isUnderWay
          ? timer(this.router.navigated ? PATIENCE_MS : 0).pipe(map(() => true))
          : of(false),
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
    toasts._message.pipe(takeUntilDestroyed()).subscribe((message) =>
      // A message that shows already takes its old one's place.
      this.messages.update((shown) => [...shown.filter(isOther(message)), message]),
    );
    toasts._settled.pipe(takeUntilDestroyed()).subscribe(() => this.messages.set([]));
    if (takeNotice()) toasts.uiError(SESSION_TIMED_OUT);
    this.fetchPolicies();
    this.fetchTenant();
    this.installDrawing();
    keepFocus();
    keepNumbers();
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationCancel) || this.signIn()) return;
      if (event.code !== NavigationCancellationCode.GuardRejected) return;
      // The session ended while the page started: there is no screen to stay on.
      if (!this.router.lastSuccessfulNavigation()) this.leadToSignIn();
    });
    // A refused address would load the signed-in part just to be refused.
    if (!this.signIn() || location.hash.startsWith('#/identity')) this.router.initialNavigation();
    this.tenants.isPolicy.pipe(takeUntilDestroyed()).subscribe((policy) => {
      if (policy && this.signIn()) this.openSignIn(policy);
    });
  }

  protected fetchPolicies(): void {
    if (this.signIn()) this.signIn.set('waiting');
    this.backend
      .fetchTenantPolicies()
      .pipe(
        // Who is signed in can do without them for a while.
        retry({ delay: (error) => (this.signIn() ? throwError(() => error) : timer(30_000)) }),
        finalize(() => this.signIn() && !this.tenants.getPolicy() && this.signIn.set('failed')),
      )
      .subscribe((policies) => this.tenants.setPolicy(policies as string[]));
  }

  private fetchTenant(): void {
    let tenant: TenantBootstrap | undefined;
    this.backend
      .fetchTenant()
      .pipe(finalize(() => this.isError.set(!tenant)))
      .subscribe((answer) => {
        if (!isTenant(answer)) return;
        tenant = answer;
        this.fetchViewTable();
        this.setTenantCss(tenant);
        this.tenants.setTenant(tenant);
      });
  }

  private fetchViewTable(): void {
    this.backend
      .fetchApplicationRoutes()
      .pipe(finalize(() => this.isLoading.set(false)))
      .subscribe((routes) => this.viewTable.setRoutes(routes));
  }

  private setTenantCss({ tenant }: TenantBootstrap): void {
    const address = tenantFile(tenant, 'css/default.css');
    this.tenantCssUrl.set(this.sanitizer.bypassSecurityTrustResourceUrl(address));
  }

  private leadToSignIn(): void {
    this.signIn.set('waiting');
    const policy = this.tenants.getPolicy();
    if (policy) this.openSignIn(policy);
    else this.fetchPolicies();
  }

  private openSignIn(policy: string[]): void {
    this.router
      .navigateByUrl(signInRoute(policy), { replaceUrl: true })
      .finally(() => this.signIn.set(null));
  }

  private installDrawing(): void {
    const layout = inject(ApplicationLayoutService);
    const application = inject(ApplicationRef);
    window.ngResize = () => {
      layout.calcHeight();
      application.tick();
    };
    // A busy page may not have enabled the button yet that this Enter is meant for.
    const drawFirst = ({ key }: KeyboardEvent) => key === 'Enter' && application.tick();
    window.addEventListener('keydown', drawFirst, { capture: true });
    inject(DestroyRef).onDestroy(() =>
      window.removeEventListener('keydown', drawFirst, { capture: true }),
    );
  }
}

function isTenant(answer: unknown): answer is TenantBootstrap {
  return typeof answer === 'object' && !!(answer as Partial<TenantBootstrap>).tenant;
}

const isOther = (message: NotificationDTO) => (shown: NotificationDTO) =>
  shown.summary !== message.summary ||
  shown.detail !== message.detail ||
  shown.severity !== message.severity;
