/*
 * Binds a phone field to a form control and compares what the box shows with what the control
 * holds. The two differ on purpose: the box groups the digits, while a stored number keeps its own
 * spelling until another one is typed.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';

import { PhoneFieldComponent } from '..';

@Component({
  imports: [PhoneFieldComponent, ReactiveFormsModule],
  template: `<vk-phone-field inputId="phone" [formControl]="phone" />`,
})
class HostComponent {
  readonly phone = new FormControl('');
}

it('leaves a stored number as it is until somebody corrects it', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  const { phone } = fixture.componentInstance;
  const box: HTMLInputElement = fixture.nativeElement.querySelector('input');
  for (const [stored, shown] of [
    ['+91-98765432101', '(987)-654-32101'],
    ['011 2345 678', '(011)-234-5678'],
  ]) {
    // `reset` also makes the control pristine again, so the check below would notice if merely
    // showing the number counted as an edit.
    phone.reset(stored);
    await fixture.whenStable();
    expect(box.value).toBe(shown);
    expect([phone.value, phone.valid, phone.pristine]).toEqual([stored, true, true]);
    // Typed away and back.
    for (const typed of ['', shown]) {
      box.value = typed;
      box.dispatchEvent(new Event('input'));
    }
    // Typing the shown text again brings back the stored spelling, not one rebuilt from the
    // digits.
    expect([phone.value, phone.valid]).toEqual([stored, true]);
  }

  phone.reset('+91-98765432101');
  await fixture.whenStable();
  for (const [typed, isValid] of [
    ['(987)-654-321', false],
    ['(987)-654-3210', true],
  ] as const) {
    box.value = typed;
    box.dispatchEvent(new Event('input'));
    expect(phone.valid).toBe(isValid);
  }
  // Nine digits were refused and ten accepted; the new number keeps the stored code, +91.
  expect(phone.value).toBe('+91-9876543210');
});

it('a code chosen before the number changes nothing yet, and goes with it', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  await fixture.whenStable();
  const { phone } = fixture.componentInstance;
  // Matches come in document order, so this needs the drop-down to stand before the box.
  const [codes, box] = fixture.nativeElement.querySelectorAll('select, input');
  codes.value = '+1';
  codes.dispatchEvent(new Event('change'));
  expect([phone.value, phone.pristine]).toEqual(['', true]);
  box.value = '2025550123';
  box.dispatchEvent(new Event('input'));
  expect(phone.value).toBe('+1-2025550123');
});
