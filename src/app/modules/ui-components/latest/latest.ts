import { DestroyRef, ErrorHandler, type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, type Observable, Subject, Subscription, asapScheduler, finalize } from 'rxjs';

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
   * What it returns ends with the answer, whatever that is, or with that of a newer question. After
   * the screen has gone nothing is sent.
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
  /** Ends a refresh that is under way. The old answer stays. */
  stop(): void;
  /** Drops the answer and what is under way. */
  clear(): void;
}

/** For `latest()`: reads the records that a screen shows anew after each command. */
export const afterCommands = () => true;

/**
 * Made by a screen for everything that it reads. Failures show as toasts and as a state; all ends
 * with the screen.
 *
 * It reads nothing by itself, unless `rereads` says so when a command has ended, whatever came of that:
 * lists and forms that show stored records ask for it. Nothing that builds, draws or plays
 * something may hang on such a reading.
 */
export function latest<Question = void, Answer = unknown>(
  request: (question: Question) => Observable<Answer>,
  rereads: () => boolean = () => false,
): Latest<Question, Answer> {
  const errorHandler = inject(ErrorHandler);
  const state = signal<LoadState>('idle');
  const value = signal<Answer | undefined>(undefined);
  const isFailed = signal(false);
  let running = Subscription.EMPTY;
  /** Ends when nothing is under way any more. */
  let settled = new Subject<never>();
  let asked: { question: Question } | undefined;
  let isGone = false;
  let lacksCode = false;

  const send = (question: Question): Observable<never> => {
    if (isGone) return EMPTY;
    const own = (asked = { question });
    lacksCode = false;
    const ended = settled;
    running.unsubscribe();
    let answer: Answer | undefined;
    running = request(question)
      .pipe(finalize(() => asked === own && settle()))
      .subscribe({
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
    return ended;
  };
  const settle = () => {
    const ended = settled;
    settled = new Subject();
    ended.complete();
  };
  const ask = (question: Question) => {
    value.set(undefined);
    state.set('loading');
    return send(question);
  };

  inject(Commands)
    .ended.pipe(takeUntilDestroyed())
    .subscribe(() => {
      const last = asked;
      // Whoever sent the command may know better what to ask for now.
      asapScheduler.schedule(() => {
        if (last && asked === last && state() !== 'failed' && rereads()) send(last.question);
      });
    });
  inject(DestroyRef).onDestroy(() => {
    isGone = true;
    running.unsubscribe();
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
    stop: () => running.unsubscribe(),
    clear: () => {
      running.unsubscribe();
      asked = undefined;
      value.set(undefined);
      state.set('idle');
    },
  };
}
