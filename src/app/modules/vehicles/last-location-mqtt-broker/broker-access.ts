import {
  ErrorHandler,
  Injectable,
  type WritableSignal,
  computed,
  inject,
  signal,
} from '@angular/core';
import {
  EMPTY,
  type Observable,
  Subject,
  defer,
  forkJoin,
  fromEvent,
  map,
  merge,
  retry,
  take,
  tap,
  timer,
} from 'rxjs';

import { isCodeMissing } from '../../../../platform/missing-code';
import type { MqttCredential } from '../../../entity';
import { startAnew } from '../../../utils';
import {
  ApplicationBackendService,
  VehicleManagerService,
  requireAnswer,
} from '../../backend/services';
import { type Connect, LOAD_MQTT } from './mqtt';

/** After a refused request, twice as long after each further one. */
const FIRST_RETRY_MS = 5_000;
const LONGEST_RETRY_MS = 60_000;

/** What live positions need of the server, which is asked again and again until it grants it. */
@Injectable({ providedIn: 'root' })
export class BrokerAccess {
  private readonly backend = inject(ApplicationBackendService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly loadMqtt = inject(LOAD_MQTT);

  private readonly isKeyRefused = signal(false);
  private readonly isMonitorRefused = signal(false);
  readonly isRefused = computed(() => this.isKeyRefused() || this.isMonitorRefused());
  private readonly retries = new Subject<void>();
  /** The broker's library didn't come. */
  private lacksCode = false;

  /** For the user: asks at once for what was refused, if need be with a fresh page. */
  retry(): void {
    if (this.lacksCode) startAnew();
    else this.askNow();
  }

  askNow(): void {
    this.retries.next();
  }

  /** Whoever follows another device, or this one again, learns anew whether positions come. */
  forgetRefusals(): void {
    this.isKeyRefused.set(false);
    this.isMonitorRefused.set(false);
  }

  /** Has the server publish a device's positions for a while. */
  monitor(uniqueId: string, isNeeded: () => boolean): Observable<unknown> {
    const request = {
      page: 1,
      pageSize: 100,
      searchParameter: { uniqueId },
      searchText: '',
      sort: {},
    };
    return this.untilGranted(
      this.vehicles.monitorLastLocation(request),
      this.isMonitorRefused,
      isNeeded,
    );
  }

  /** Brings what connects to the broker, and with which credentials. */
  credentials(topic: () => string, isNeeded: () => boolean): Observable<[MqttCredential, Connect]> {
    const credentials = defer(() => this.backend.authorizeMQTT({ Topic: topic() })).pipe(
      // Nothing else reads the answer: without a record it is no answer.
      map((answer) => answer?.records?.[0]),
      requireAnswer,
    );
    const library = defer(() => this.loadMqtt());
    return this.untilGranted(forkJoin([credentials, library]), this.isKeyRefused, isNeeded);
  }

  /** Sends a request until it is granted or not needed any more. One toast is enough. */
  private untilGranted<T>(
    request: Observable<T>,
    isRefused: WritableSignal<boolean>,
    isNeeded: () => boolean,
  ): Observable<T> {
    return request.pipe(
      retry({
        delay: (error, count) => {
          this.lacksCode ||= isCodeMissing(error);
          if (!isNeeded()) return EMPTY;
          if (count === 1 && !this.isRefused()) this.errorHandler.handleError(error);
          isRefused.set(true);
          const waitMs = Math.min(FIRST_RETRY_MS * 2 ** (count - 1), LONGEST_RETRY_MS);
          return merge(timer(waitMs), this.retries, fromEvent(window, 'online')).pipe(take(1));
        },
      }),
      tap({ complete: () => isNeeded() && isRefused.set(false) }),
    );
  }
}
