import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

/**
 * The end of the session that this window showed: by logout, by a refused token, by going home
 * from an act-as session. Whatever was kept of that session goes then.
 */
@Injectable({ providedIn: 'root' })
export class SignedInSession {
  private readonly ends = new Subject<void>();
  readonly ended: Observable<void> = this.ends.asObservable();

  /** Called by the signed-in frame when it goes. */
  end(): void {
    this.ends.next();
  }
}
