import { Injectable, inject } from '@angular/core';
import { EMPTY, Observable, concatMap, defer, finalize, of } from 'rxjs';

import { NotificationUtilService, SignedInSession } from '../../utils';
import { ConfirmDialogService } from './confirm-dialog/confirm-dialog.service';

/** Opens pages and files in windows of their own. Where the browser blocks one, it offers a link. */
@Injectable({ providedIn: 'root' })
export class PageOpenerService {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly session = inject(SignedInSession);

  /** Opens an address from outside: only a page, and it can't reach back to this one. */
  open(address: string | null | undefined): void {
    if (!this.isPage(address)) return;
    const page = window.open(address);
    if (page) page.opener = null;
    else this.offer(address).subscribe();
  }

  /**
   * Opens the page whose address a request yields, and hands the address on once it is open. Browsers
   * open windows for a press alone: subscribed to by one, this opens a window at once, where `text`
   * stands until the page comes. A file leaves it there.
   */
  openFound(
    request: Observable<string | null | undefined>,
    text: string,
    features?: string,
  ): Observable<string> {
    return defer(() => {
      const page = window.open('', String(Date.now()), features);
      if (page) {
        page.document.title = text;
        page.document.body.textContent = text;
        page.document.body.style.font = '1rem system-ui, sans-serif';
      }
      // Its request is answered no more.
      const ended = this.session.ended.subscribe(() => page?.close());
      let isShown = false;
      return request.pipe(
        concatMap((address) => {
          if (!this.isPage(address)) return EMPTY;
          if (!page) return this.offer(address);
          // Its user closed it, and wants no other.
          if (page.closed) return EMPTY;
          isShown = true;
          page.opener = null;
          page.location.replace(address);
          return of(address);
        }),
        finalize(() => {
          ended.unsubscribe();
          if (!isShown) page?.close();
        }),
      );
    });
  }

  private isPage(address: string | null | undefined): address is string {
    const link = Object.assign(document.createElement('a'), { href: address ?? '' });
    if (address && ['http:', 'https:'].includes(link.protocol)) return true;
    this.toasts.uiInfo({ summary: 'Alert', detail: 'No file to open' });
    return false;
  }

  /** Yields the address when the user takes the link. */
  private offer(address: string): Observable<string> {
    return new Observable<string>((taken) =>
      this.dialogs
        .open({
          title: 'Alert',
          content: 'Your browser has blocked the new window.',
          actions: [
            { label: 'Cancel' },
            { label: 'Open', style: 'primary', address, run: () => taken.next(address) },
          ],
        })
        .subscribe(taken),
    );
  }
}
