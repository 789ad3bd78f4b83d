import {
  ErrorHandler,
  createEnvironmentInjector,
  EnvironmentInjector,
  runInInjectionContext,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { Commands } from '../../../utils';
import { type Latest, latest } from './latest';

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
    list = runInInjectionContext(screen, () => latest((question: string) => answers[question]));
  });

  it('drops the late answer, and the late failure, of an old question', () => {
    list.ask('a');
    list.ask('b');
    answers['a'].next('old');
    expect(list.state()).toBe('loading');
    answers['b'].next('new');
    answers['a'].error('late');
    expect([list.state(), list.value()]).toEqual(['loaded', 'new']);
    expect(handleError).not.toHaveBeenCalled();
  });

  it('tells nothing from a failure, and asks again', () => {
    list.ask('a');
    answers['a'].next(null as never);
    answers['a'].complete();
    expect(list.state()).toBe('empty');

    list.ask('b');
    answers['b'].error('down');
    expect(list.state()).toBe('failed');
    expect(handleError).toHaveBeenCalledWith('down');

    answers['b'] = new Subject();
    list.retry();
    answers['b'].next('up');
    expect(list.value()).toBe('up');
  });

  it.each([
    { sent: 'before', outcome: 'known', reads: 2 },
    { sent: 'during', outcome: 'known', reads: 2 },
    { sent: 'after', outcome: 'known', reads: 1 },
    { sent: 'after', outcome: 'unknown', reads: 2 },
  ])('a command sent $sent the question, its end $outcome: $reads reads', async (command) => {
    const saving = new Subject<void>();
    const send = () =>
      TestBed.inject(Commands)
        .follow(saving, () => true)
        .subscribe({ error: () => undefined });
    if (command.sent === 'before') send();
    list.ask('a');
    if (command.sent === 'during') send();
    answers['a'].next('old');
    answers['a'].complete();
    if (command.sent === 'after') send();

    answers['a'] = new Subject();
    if (command.outcome === 'known') saving.next();
    else saving.error({ isOutcomeUnknown: true });
    await Promise.resolve();
    expect(answers['a'].observed).toBe(command.reads === 2);
  });

  it('keeps the old answer during a refresh and ends with its screen', () => {
    list.ask('a');
    answers['a'].next('first');
    list.refresh();
    expect([list.state(), list.value()]).toEqual(['loaded', 'first']);
    answers['a'].error('down');
    expect([list.state(), list.value(), list.isOld()]).toEqual(['loaded', 'first', true]);
    expect(handleError).not.toHaveBeenCalled();

    answers['a'] = new Subject();
    list.refresh();
    answers['a'].next('second');
    expect([list.value(), list.isOld()]).toEqual(['second', false]);

    const ended = vi.fn();
    list.ask('a').subscribe({ complete: ended });
    screen.destroy();
    list.ask('b').subscribe({ complete: ended });
    expect([answers['a'].observed, answers['b'].observed]).toEqual([false, false]);
    expect(ended).toHaveBeenCalledTimes(2);
  });
});
