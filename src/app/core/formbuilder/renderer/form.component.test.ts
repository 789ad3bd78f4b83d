/*
 * Runs the whole form component against faked HTTP answers, from the form file to the drawn inputs
 * and the submitted group. Each test opens a key and then answers the requests in the order in
 * which the page makes them, because a request can only be answered once it is pending. Errors end
 * up in a mocked `ErrorHandler`, where the failure cases look for them.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ErrorHandler } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import type { FormGroup } from '@angular/forms';

import addVehicle from '../../../../assets/stub/forms/add-vehicle.json';
import models from '../../../../assets/stub/master_data/vehicle-model-master.json';
import types from '../../../../assets/stub/master_data/vehicle-type-master-data.json';
import { enter } from '../../../../testing';
import { FormComponent } from './form.component';

describe('vk-form', () => {
  let fixture: ComponentFixture<FormComponent>;
  // Shared by the tests, so it is reset before each one; otherwise the count of calls below would
  // include earlier failures.
  const handleError = vi.fn();

  beforeEach(() => {
    handleError.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: ErrorHandler, useValue: { handleError } },
      ],
    });
    fixture = TestBed.createComponent(FormComponent);
  });

  function open(key: string): void {
    fixture.componentRef.setInput('key', key);
    fixture.detectChanges();
  }

  // Answers the one pending request for a file and waits until the page has settled. `expectOne`
  // throws if there is no such request or more than one.
  async function answer(file: string, body: unknown, status = 200): Promise<void> {
    const request = TestBed.inject(HttpTestingController).expectOne(`assets/stub/${file}.json`);
    // A text goes out as it is, which lets a test send broken JSON such as "{oops"; anything else
    // is turned into JSON first.
    const text = typeof body === 'string' ? body : JSON.stringify(body);
    request.flush(text, { status, statusText: 'x' });
    await fixture.whenStable();
  }

  it('draws the form of a file and hands over what was filled in', async () => {
    const submitted: FormGroup[] = [];
    fixture.componentInstance.onSubmit.subscribe((form) => submitted.push(form));
    open('add-vehicle');
    await answer('forms/add-vehicle', addVehicle);
    // The selects ask for their lists only after the form file has arrived and they are drawn.
    await answer('master_data/vehicle-type-master-data', types);
    await answer('master_data/vehicle-model-master', models);
    const button: HTMLButtonElement = fixture.nativeElement.querySelector('button');
    expect(button.textContent!.trim()).toBe('Add Vehicle');

    await enter(fixture, 'Vehicle Name*', 'School van');
    await enter(fixture, 'Type*', 'bus');
    await enter(fixture, 'Model*', 'Ford#Figo');
    button.click();

    expect(submitted).toHaveLength(1);
    expect(submitted[0].valid).toBe(false);
    // The group holds the untouched inputs too, each with its empty text.
    expect(submitted[0].value).toEqual({
      vehicleDisplayName: 'School van',
      vehicleType: 'bus',
      vehicleModel: 'Ford#Figo',
      vehicleNumber: '',
      vehicleDescription: '',
    });

    await fixture.whenStable();
    const hints = () => fixture.nativeElement.querySelectorAll('[role=alert]').length;
    // A hint needs a control that is both invalid and touched. The form is invalid already, but
    // its faulty control is still untouched.
    expect(hints()).toBe(0);
    submitted[0].markAllAsTouched();
    await fixture.whenStable();
    expect(hints()).toBe(1);

    fixture.componentRef.setInput('isSubmitting', true);
    await fixture.whenStable();
    expect(button.disabled).toBe(true);
  });

  it('fits an input to every type', async () => {
    // "password" has no component and the one for "checkbox" is blank, so only "number" and
    // "email" yield a box. "gone" is inactive and gets no control either.
    const elements = ['number', 'email', 'password', 'checkbox', 'gone'].map((type) => ({
      ...{ type, key: type, label: type, active: type !== 'gone', required: false },
    }));
    let form!: FormGroup;
    // Subscribed before the form is opened, since an output doesn't repeat what it emitted
    // earlier.
    fixture.componentInstance.onReady.subscribe((built) => (form = built));
    open('any');
    await answer('forms/any', { data: { elements } });

    const boxes: HTMLInputElement[] = [...fixture.nativeElement.querySelectorAll('input')];
    expect(boxes.map((box) => [box.labels![0].textContent, box.type])).toEqual([
      ['number', 'number'],
      ['email', 'email'],
    ]);
    await enter(fixture, 'number', '12.5');
    // The number box delivers 12.5 as a number, not as text. The controls without a box still
    // count in the value.
    expect(form.value).toEqual({ number: 12.5, email: '', password: '', checkbox: '' });
    expect(fixture.nativeElement.textContent).not.toContain('gone');
  });

  it.each([
    { body: 'gone', status: 404, error: { summary: 'Error', detail: 'Server Error' } },
    { body: '{oops', status: 200, error: { summary: 'Error', detail: 'Server Error' } },
    { body: { code: 500 }, status: 200, error: { name: '500', message: 'Internal Cloud Error' } },
    { body: { code: 400, message: 'No' }, status: 200, error: { name: '400', message: 'No' } },
  ])('reports a file that answers $status $body', async ({ body, status, error }) => {
    // The slash in the key has to arrive encoded, as "a%2Fb", or it would read as a folder.
    open('a/b');
    await answer('forms/a%2Fb', body, status);
    expect(handleError).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(error));
    expect(fixture.nativeElement.textContent).toBe('');
  });
});
