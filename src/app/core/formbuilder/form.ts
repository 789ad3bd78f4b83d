import type { FormControl, FormGroup } from '@angular/forms';

/** The values of a form by the key of their input. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type FormValues = Record<string, any>;

/** One input of a form definition. */
export interface VkInput<Key extends string = string> {
  key: Key;
  /**
   * "email" is checked, "number" is for what may be written in groups, such as an IMEI; the others only
   * tell what the renderer draws.
   */
  type?: string;
  /** Only an active input gets a control. */
  active: boolean;
  required: boolean;
  label?: string | null;
  readonly?: boolean;
  /** Columns out of twelve. */
  width?: number;
  /** A text has to match the whole value, a regular expression is used as it is. */
  regex?: string | RegExp;
  /** The list that fills a select. */
  masterData?: string;
}

/**
 * A form definition. Name the values, as in `Form<{ imei: string }>`, and the compiler checks the
 * keys here and the form that comes of it.
 */
export interface Form<Values extends object = FormValues> {
  elements: VkInput<keyof Values & string>[];
  name?: string;
  title?: string;
  save?: boolean;
  reset?: boolean;
  /** The renderer's button; "Save" without one. */
  saveBtnText?: string;
}

/** Whatever its type, a value that nobody touched is the empty text. */
export type FormOf<Values extends object = FormValues> = FormGroup<{
  [Key in keyof Values]: FormControl<Values[Key] | ''>;
}>;
