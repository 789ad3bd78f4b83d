import { FormControl } from '@angular/forms';
import { TestBed } from '@angular/core/testing';

import { answer, provideRestTesting, refuse } from '../../../testing';
import { companyChoice } from './company-choice';

it('sends a new company as the known one that it is by now', () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const control = (value: string) => new FormControl(value, { nonNullable: true });
  const choice = TestBed.runInInjectionContext(() =>
    companyChoice(control('-1'), control('Verma & Sons')),
  );
  answer({ code: 405 }, 'company');
  const sent = vi.fn();
  choice.chosen().subscribe(sent);
  refuse(500, 'Down', 'company');
  expect(sent).toHaveBeenLastCalledWith({ companyName: 'Verma & Sons' });
  choice.chosen().subscribe(sent);
  answer({ code: 200, data: [{ companyId: 4, companyName: 'Verma & Sons' }] }, 'company');
  expect(sent).toHaveBeenLastCalledWith({ companyId: '4' });

  choice.companies.retry();
  answer({ code: 200, data: [{ companyId: 5, companyName: 'Verma & Sons' }] }, 'company');
  choice.chosen().subscribe(sent);
  refuse(500, 'Down', 'company');
  expect(sent, 'the list on show has it').toHaveBeenLastCalledWith({ companyId: '5' });
});
