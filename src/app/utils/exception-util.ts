import { type ErrorHandler, Injectable, inject } from '@angular/core';

import { environment } from '../../environments/environment';
import { NotificationUtilService } from './notification-util.service';

/** What may be thrown at the handler: REST failures, program faults, records with a text. */
interface Failure {
  summary?: string | number;
  status?: number;
  message?: string;
  severiry?: string | null;
  /** Text from our servers; the browser's own errors number theirs. */
  code?: string | number;
  detail?: string;
}

const LONGEST_MESSAGE = 300;

/** The browsers' words for a bundle that didn't come: no connection, or a newer version is out. */
const MISSING_BUNDLE = /dynamically imported module|Importing a module script/;

const FAULT = 'Something went wrong here. Please try again, or reload the page.';

/** Turns every error that no code caught into a toast, or drops it. */
@Injectable({ providedIn: 'root' })
export class ExceptionUtil implements ErrorHandler {
  private readonly toasts = inject(NotificationUtilService);

  handleError(thrown: unknown): void {
    this.log(thrown);
    if (thrown === null || thrown === undefined || isLayoutNotice(thrown)) return;

    const failure: Failure = typeof thrown === 'object' ? thrown : { message: String(thrown) };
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
    if (MISSING_BUNDLE.test(failure.message ?? '')) {
      failure.message =
        'A part of the application could not be loaded. Check your connection, then reload the page.';
    }
    // What a program fault says is for those who write programs.
    else if (isFault(failure)) failure.message = FAULT;
    if (failure.message && failure.message.length > LONGEST_MESSAGE) failure.message = 'Error';
    const code = typeof failure.code === 'string' ? failure.code : '';
    const summary = code || failure.summary?.toString();
    const detail = failure.message || failure.detail;
    if (failure.severiry === 'info') {
      this.toasts.uiInfo({ summary: summary || 'Info', detail: detail || 'No Message' });
    } else {
      this.toasts.uiError({ summary: summary || 'ERROR', detail: detail || 'Invalid Operation' });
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

/** Such as an answer that isn't what a screen expects: "c is not iterable". */
function isFault(thrown: unknown): boolean {
  return [TypeError, ReferenceError, RangeError, SyntaxError].some(
    (kind) => thrown instanceof kind,
  );
}
