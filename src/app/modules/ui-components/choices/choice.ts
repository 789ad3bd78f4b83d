export interface Choice<Value = unknown> {
  label: string;
  value: Value;
  /** Choices of one group stand together under its name. */
  group?: string;
  /** Listed, but not to be chosen now. A list box alone knows this. */
  isDisabled?: boolean;
}
