/*
 * Builds forms from small definitions through the service's stream and looks at their values and
 * errors, without drawing a component. One table pairs a rule with a value that passes and one
 * that fails. The other hands typed text to a control and compares what the form keeps.
 */
import { FormBuilderService, type FormOf, type VkInput } from '.';

describe('FormBuilderService', () => {
  function formOf(elements: VkInput[]): FormOf {
    let form: FormOf | undefined;
    new FormBuilderService()
      .getReactiveForm({ name: 'test', title: '', save: true, reset: false, elements })
      .subscribe((built) => (form = built));
    // The stream delivers during `subscribe`, so `form` is set by now.
    return form!;
  }
  const input = { key: 'field', type: 'text', active: true, required: false };

  // A text regex must cover the whole value, so "[0-9]{2}" refuses "123", while the expression
  // /[0-9]{2}/ finds its two digits inside "no. 123".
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

  // Only a number without letters loses its inner blanks: "No 12" is just trimmed, and the key
  // `newPassword` keeps " a b " whole.
  it.each([
    { key: 'name', type: 'text', typed: ' Ravi K ', value: 'Ravi K' },
    { key: 'imei', type: 'number', typed: ' 3567 8901 ', value: '35678901' },
    { key: 'search', type: 'number', typed: ' No 12 ', value: 'No 12' },
    { key: 'newPassword', type: 'text', typed: ' a b ', value: ' a b ' },
  ])('takes "$typed" as "$value" in $key', ({ key, type, typed, value }) => {
    const form = formOf([{ ...input, key, type }]);
    // As its box sets it.
    form.controls[key].setValue(typed, { emitModelToViewChange: false });
    expect(form.value).toEqual({ [key]: value });
  });

  it('gives an inactive input no control', () => {
    expect(formOf([{ ...input, active: false, required: true }]).value).toEqual({});
  });
});
