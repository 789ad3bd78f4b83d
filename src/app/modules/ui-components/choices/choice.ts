export interface Choice<Value = unknown> {
  label: string;
  value: Value;
  /** Choices of one group stand together under its name. */
  group?: string;
}
