import type { FormGroup } from '@angular/forms';

import { type ControlConfig, VkFormBuilderService } from '..';

it('builds a cleared form with nested groups, a new one for each subscriber', () => {
  const list: ControlConfig[] = [
    { TYPE: 'CONTROL', KEY: 'name', REQUIRED: true, PATTERN: '^(.{1,3})$' },
    { TYPE: 'CONTROL', KEY: 'description', PATTERN: '^(.{1,3})$' },
    { TYPE: 'GROUP', KEY: 'polygon', CONTROLS: [{ TYPE: 'CONTROL', KEY: 'radius' }] },
  ];
  const forms: FormGroup[] = [];
  const stream = new VkFormBuilderService().getForm(list);
  stream.subscribe((form) => forms.push(form));
  stream.subscribe((form) => forms.push(form));
  const [form, other] = forms;

  expect(form.value).toEqual({ name: null, description: null, polygon: { radius: null } });
  expect(form.get('name')!.errors).toEqual({ required: true });
  expect(form.get('description')!.valid).toBe(true);

  form.patchValue({ name: 'long', polygon: { radius: 5 } });
  expect(form.get('name')!.hasError('pattern')).toBe(true);
  expect(other.value.polygon.radius).toBeNull();
});
