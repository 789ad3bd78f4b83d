import { FormBuilderService, type FormOf, type VkInput } from '.';

describe('FormBuilderService', () => {
  function formOf(elements: VkInput[]): FormOf {
    let form: FormOf | undefined;
    new FormBuilderService()
      .getReactiveForm({ name: 'test', title: '', save: true, reset: false, elements })
      .subscribe((built) => (form = built));
    return form!;
  }
  const input = { key: 'field', type: 'text', active: true, required: false };

  it.each([
    { rule: { required: true }, good: 'x', bad: '', error: 'required' },
    { rule: { regex: '^(.{1,5})$' }, good: 'abcde', bad: 'abcdef', error: 'pattern' },
    { rule: { regex: '[0-9]{2}' }, good: '12', bad: '123', error: 'pattern' },
    { rule: { regex: /[0-9]{2}/ }, good: 'no. 123', bad: 'no. 1', error: 'pattern' },
    { rule: { regex: /x/ }, good: '', bad: 'y', error: 'pattern' },
    { rule: { type: 'email' }, good: 'a@example.com', bad: 'a@', error: 'email' },
  ])('checks $rule: "$good" passes, "$bad" does not', ({ rule, good, bad, error }) => {
    const form = formOf([{ ...input, ...rule }]);
    expect(form.value).toEqual({ field: '' });
    form.setValue({ field: good });
    expect(form.valid).toBe(true);
    form.setValue({ field: bad });
    expect(Object.keys(form.controls['field'].errors!)).toEqual([error]);
  });

  it('gives an inactive input no control', () => {
    expect(formOf([{ ...input, active: false, required: true }]).value).toEqual({});
  });
});
