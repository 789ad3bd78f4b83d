import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ErrorHandler,
  inject,
  signal,
} from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { finalize } from 'rxjs';

import { ApplicationBackendService } from '../../modules/backend/services';
import { NotificationUtilService } from '../../utils';

/** Opened by the link in a mail: confirms the address, then leads to the sign-in screen. */
@Component({
  selector: 'vk-verify-email',
  template: `
    @if (isSubmitting()) {
      <div class="vk-loader" role="status">
        <div class="vk-pin"></div>
        <span class="visually-hidden">Loading…</span>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VerifyEmailComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly isSubmitting = signal(true);

  constructor() {
    this.verifyEmail(inject(ActivatedRoute).snapshot.params['token']);
  }

  private verifyEmail(token: string): void {
    this.backend
      .verifyEmail(token)
      .pipe(
        finalize(() => {
          this.isSubmitting.set(false);
          if (this.destroyRef.destroyed) return;
          // Back must not send the token once more.
          this.router.navigateByUrl('/identity/login', { replaceUrl: true });
        }),
      )
      .subscribe({
        next: () =>
          this.toasts.uiSuccess({ summary: 'Success', detail: 'Verification Successful' }),
        error: (error) => this.errorHandler.handleError(error),
      });
  }
}
