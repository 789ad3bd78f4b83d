import { DestroyRef, ErrorHandler, type Signal, computed, inject, signal } from '@angular/core';
import { EMPTY, type Observable, Subject, Subscription, asapScheduler, observeOn } from 'rxjs';

import { isCodeMissing } from '../../../../platform/missing-code';
import { Commands, startAnew } from '../../../utils';

export type LoadState = 'idle' | 'loading' | 'loaded' | 'empty' | 'failed';

/** A request that is sent anew whenever its question changes. Only the newest answer counts. */
export interface Latest<Question, Answer> {
  /** "empty": the request ended without a value, or with an empty list. */
  readonly state: Signal<LoadState>;
  /** The last answer; none while a new question waits for its own. */
  readonly value: Signal<Answer | undefined>;
  /** Nothing is known yet, or the request failed: `vk-load-state` stands in the answer's place. */
  readonly isUnanswered: Signal<boolean>;
  /** The answer on show is an earlier one: the last refresh failed. */
  readonly isOld: Signal<boolean>;
  /**
   * What it returns ends with the request, whatever the outcome; also when a newer one took over or
   * the screen is gone, after which nothing is sent.
   */
  ask(question: Question): Observable<never>;
  /**
   * Asks the last question once more, or another one; the old answer stays until the new one comes.
   * If it doesn't come, `isOld` tells, and no toast: the user may be busy with something else.
   * What it returns ends like that of `ask`.
   */
  refresh(question?: Question): Observable<never>;
  /** Asks the last question once more, from the start. */
  retry(): void;
  /** Drops the answer and what is under way. */
  clear(): void;
}

/**
 * Made by a screen for everything that it reads. Failures show as toasts and as a state; all ends
 * with the screen. What a command may have changed since it was read is read anew, unless `isHeld`
 * says that the answer on show must stay: its user has begun to change it, say.
 */
export function latest<Question = void, Answer = unknown>(
  request: (question: Question) => Observable<Answer>,
  isHeld: () => boolean = () => false,
): Latest<Question, Answer> {
  const commands = inject(Commands);
  const errorHandler = inject(ErrorHandler);
  const state = signal<LoadState>('idle');
  const value = signal<Answer | undefined>(undefined);
  const isFailed = signal(false);
  let running = Subscription.EMPTY;
  let watching = Subscription.EMPTY;
  let asked: { question: Question } | undefined;
  let isGone = false;
  let lacksCode = false;

  const send = (question: Question) => {
    if (isGone) return EMPTY;
    const own = (asked = { question });
    stop();
    let answer: Answer | undefined;
    running = request(question).subscribe({
      next: (data) => {
        // Some services answer "nothing" as a success.
        if (data === null || (Array.isArray(data) && !data.length)) return;
        answer = data;
        value.set(data);
        isFailed.set(false);
        state.set('loaded');
      },
      error: (error) => {
        isFailed.set(true);
        lacksCode = isCodeMissing(error);
        if (value() !== undefined) return;
        state.set('failed');
        // The other try stands where the answer would.
        if (!lacksCode) errorHandler.handleError(error);
      },
      complete: () => {
        if (answer !== undefined) return;
        value.set(undefined);
        state.set('empty');
      },
    });
    const ended = new Subject<never>();
    running.add(() => ended.complete());

    const readAnew = () => {
      if (asked === own && state() !== 'failed' && !isHeld()) send(question);
    };
    // Whoever sent the command may know better what to ask for now.
    const outdated = commands.outdated(running);
    watching = outdated.pipe(observeOn(asapScheduler)).subscribe(() => {
      // Somebody may wait for the end of this one.
      if (running.closed) readAnew();
      else running.add(readAnew);
    });
    return ended;
  };
  const stop = () => {
    running.unsubscribe();
    watching.unsubscribe();
  };
  const ask = (question: Question) => {
    value.set(undefined);
    state.set('loading');
    return send(question);
  };

  inject(DestroyRef).onDestroy(() => {
    isGone = true;
    stop();
  });

  return {
    state: state.asReadonly(),
    value: value.asReadonly(),
    isUnanswered: computed(() => ['loading', 'failed'].includes(state())),
    isOld: computed(() => isFailed() && value() !== undefined),
    ask,
    refresh: (question) => {
      if (question !== undefined) return send(question);
      return asked ? send(asked.question) : EMPTY;
    },
    retry: () => {
      if (lacksCode) startAnew();
      else if (asked) ask(asked.question);
    },
    clear: () => {
      asked = undefined;
      stop();
      value.set(undefined);
      state.set('idle');
    },
  };
}
