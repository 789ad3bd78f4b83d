import { type ErrorHandler, Injectable, inject } from '@angular/core';

import { environment } from '../../environments/environment';
import { isCodeMissing } from '../../platform/missing-code';
import { NotificationUtilService } from './notification-util.service';
import { startAnew } from './start-anew';

/** What may be thrown at the handler and tells the user something: REST failures, texts. */
interface Failure {
  summary?: string | number;
  status?: number;
  message?: string;
  severiry?: string | null;
  /** Text from our servers; the browser's own errors number theirs. */
  code?: string | number;
  detail?: string;
  retry?: () => void;
}

const LONGEST_MESSAGE = 300;

/** The other try tells whether it was the connection, or a newer version. */
const MISSING = 'A part of the application could not be loaded. Please try again.';

const FAULT = 'Something went wrong here. Please try again, or reload the page.';

/** Turns every error that no code caught into a toast, or drops it. */
@Injectable({ providedIn: 'root' })
export class ExceptionUtil implements ErrorHandler {
  private readonly toasts = inject(NotificationUtilService);

  handleError(thrown: unknown): void {
    this.log(thrown);
    if (thrown === null || thrown === undefined || isLayoutNotice(thrown)) return;

    const failure = readable(thrown);
    if (String(failure.summary) === '403') return;
    if (failure.status) {
      if (failure.status >= 500) {
        this.toasts.uiError({
          summary: `Server Error ${failure.status}`,
          detail: 'Something happened on server',
        });
      }
      return;
    }
    try {
      this.show(failure);
    } catch (error) {
      this.log(error);
    }
  }

  private show(failure: Failure): void {
    if (failure.message && failure.message.length > LONGEST_MESSAGE) failure.message = 'Error';
    const code = typeof failure.code === 'string' ? failure.code : '';
    const summary = code || failure.summary?.toString();
    const detail = failure.message || failure.detail;
    if (failure.severiry === 'info') {
      this.toasts.uiInfo({ summary: summary || 'Info', detail: detail || 'No Message' });
    } else {
      const { retry } = failure;
      this.toasts.uiError({
        summary: summary || 'ERROR',
        detail: detail || 'Invalid Operation',
        ...(retry && { retry }),
      });
    }
  }

  private log(thrown: unknown): void {
    if (!environment.production) console.error(thrown);
  }
}

/** Browsers report a resize that they finish in the next frame as an error of the window. */
function isLayoutNotice(thrown: unknown): boolean {
  return thrown instanceof Error && thrown.message.includes('ResizeObserver loop');
}

/**
 * What an `Error` says, such as "c is not iterable", is for those who write programs. Whoever has
 * something to tell the user throws a text or a record.
 */
function readable(thrown: unknown): Failure {
  if (thrown instanceof Error || thrown instanceof DOMException) {
    return isCodeMissing(thrown) ? { message: MISSING, retry: startAnew } : { message: FAULT };
  }
  return typeof thrown === 'object' ? (thrown as Failure) : { message: String(thrown) };
}
