/*
 * Checks when `vk-field` shows its mark and its hint, by entering text in a small form and
 * comparing all the text it renders. Both controls start out empty and invalid, yet nothing shows
 * while the form is pristine.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { FieldComponent } from '..';
import { enter } from '../../../../testing';

@Component({
  imports: [FieldComponent, ReactiveFormsModule],
  template: `
    <form [formGroup]="driver">
      <vk-field required label="Name" invalid="Please enter valid name">
        @if (driver) {
          <input formControlName="name" />
        }
      </vk-field>
      <vk-field label="Note"><input formControlName="note" /></vk-field>
    </form>
  `,
})
class HostComponent {
  readonly driver = new FormGroup({
    name: new FormControl('', [Validators.required, Validators.pattern('[a-z]+')]),
    note: new FormControl('', Validators.required),
  });
}

it('says what is wrong once the form was changed, and only what is', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  const shown = async () => {
    await fixture.whenStable();
    return fixture.nativeElement.textContent.trim();
  };
  expect(await shown()).toBe('NameNote');
  // `dirty` is read from the root of the form, so a change to Note is enough to mark the empty
  // Name.
  await enter(fixture, 'Note', 'x');
  expect(await shown()).toBe('Name*RequiredNote');
  // "7" meets `required` but not the pattern, so the hint takes the mark's place. Empty text fails
  // `required` alone, as the pattern check lets it pass.
  await enter(fixture, 'Name', '7');
  expect(await shown()).toBe('Name Please enter valid nameNote');
  await enter(fixture, 'Name', 'asha');
  expect(await shown()).toBe('NameNote');
});
