/*
 * Pins down how `latest` behaves when questions overlap, fail, are repeated or outlive their
 * screen. Each question is answered by a Subject that the test holds, so answers and failures come
 * in exactly the order a case needs. The lists live in the `screen` injector, which a test can
 * destroy to end them.
 */
import { HttpResponse } from '@angular/common/http';
import {
  ErrorHandler,
  createEnvironmentInjector,
  EnvironmentInjector,
  runInInjectionContext,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { Commands } from '../../../utils';
import { type Latest, afterCommands, latest } from './latest';

describe('latest', () => {
  const handleError = vi.fn();
  let answers: Record<string, Subject<string>>;
  let screen: EnvironmentInjector;
  let list: Latest<string, string>;

  beforeEach(() => {
    handleError.mockClear();
    answers = { a: new Subject(), b: new Subject() };
    TestBed.configureTestingModule({
      providers: [{ provide: ErrorHandler, useValue: { handleError } }],
    });
    screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    // The Subject is looked up when a question is asked, so a test can put a new one under the
    // same key for the next request.
    list = runInInjectionContext(screen, () => latest((question: string) => answers[question]));
  });

  it('drops the late answer, and the late failure, of an old question', () => {
    list.ask('a');
    list.ask('b');
    answers['a'].next('old');
    expect(list.state()).toBe('loading');
    answers['b'].next('new');
    // A failure of the replaced question must neither change the state nor reach the error
    // handler.
    answers['a'].error('late');
    expect([list.state(), list.value()]).toEqual(['loaded', 'new']);
    expect(handleError).not.toHaveBeenCalled();
  });

  it('tells nothing from a failure, and asks again', () => {
    list.ask('a');
    // An answer of null counts as "empty", which is a state apart from "failed".
    answers['a'].next(null as never);
    answers['a'].complete();
    expect(list.state()).toBe('empty');

    list.ask('b');
    answers['b'].error('down');
    expect(list.state()).toBe('failed');
    expect(handleError).toHaveBeenCalledWith('down');

    // A Subject that has failed gives the same error to whoever subscribes later, so a retry needs
    // a new one.
    answers['b'] = new Subject();
    list.retry();
    answers['b'].next('up');
    expect(list.value()).toBe('up');
  });

  it('reads records anew after a command, whatever came of it, and nothing else', async () => {
    const saving = new Subject<HttpResponse<void>>();
    // Without the error callback, RxJS would throw the refusal later, outside the test's control.
    const send = () =>
      TestBed.inject(Commands)
        .follow(saving)
        .subscribe({ error: () => undefined });
    // Only this list is given `afterCommands`; `list` is there to show that others are left alone.
    const records = runInInjectionContext(screen, () =>
      latest((question: string) => answers[question], afterCommands),
    );
    list.ask('a');
    const ended = vi.fn();
    records.ask('b').subscribe({ complete: ended });
    answers['a'].next('a drawn map');

    // Whoever waits for the first answer gets the new one.
    const early = answers['b'];
    answers['b'] = new Subject();
    send();
    saving.next(new HttpResponse());
    await Promise.resolve();
    // The first request was dropped and its successor is under way, but `ended` hasn't run: what
    // `ask` returned outlives the swap and completes once, with the new answer.
    expect([early.observed, answers['b'].observed, ended.mock.calls]).toEqual([false, true, []]);
    answers['b'].next('as it is now');
    answers['b'].complete();
    expect([records.value(), ended.mock.calls.length]).toEqual(['as it is now', 1]);

    // New Subjects show who asks again, as nobody observes them yet. `saving` is still open after
    // its response, so a second command can follow it and be refused.
    answers = { a: new Subject(), b: new Subject() };
    send();
    saving.error('refused');
    await Promise.resolve();
    expect([answers['a'].observed, answers['b'].observed]).toEqual([false, true]);
  });

  it('keeps the old answer during a refresh and ends with its screen', () => {
    list.ask('a');
    answers['a'].next('first');
    list.refresh();
    expect([list.state(), list.value()]).toEqual(['loaded', 'first']);
    // Unlike a failed first request, a failed refresh keeps the state and value, sets `isOld` and
    // stays away from the error handler.
    answers['a'].error('down');
    expect([list.state(), list.value(), list.isOld()]).toEqual(['loaded', 'first', true]);
    expect(handleError).not.toHaveBeenCalled();

    answers['a'] = new Subject();
    list.refresh();
    answers['a'].next('second');
    expect([list.value(), list.isOld()]).toEqual(['second', false]);

    const ended = vi.fn();
    list.ask('a').subscribe({ complete: ended });
    // Destroying the screen completes the open question. One asked afterwards completes too,
    // without a request, which makes two calls of `ended`.
    screen.destroy();
    list.ask('b').subscribe({ complete: ended });
    expect([answers['a'].observed, answers['b'].observed]).toEqual([false, false]);
    expect(ended).toHaveBeenCalledTimes(2);
  });
});
