import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

import type { NotificationDTO } from '../entity';

/** The toast bus: whoever has something short to say publishes it here. */
@Injectable({ providedIn: 'root' })
export class NotificationUtilService {
  readonly _message = new Subject<NotificationDTO>();
  readonly _settled = new Subject<void>();

  uiSuccess(message: NotificationDTO): void {
    this.publish(message, 'success');
  }

  uiInfo(message: NotificationDTO): void {
    this.publish(message, 'info');
  }

  uiWarn(message: NotificationDTO): void {
    this.publish(message, 'warn');
  }

  uiError(message: NotificationDTO): void {
    this.publish(message, 'error');
  }

  /** Takes back what shows, since it is no longer so: a wrong password, once the right one came. */
  settle(): void {
    this._settled.next();
  }

  private publish(message: NotificationDTO, severity: NotificationDTO['severity']): void {
    message.severity = severity;
    this._message.next(message);
  }
}
