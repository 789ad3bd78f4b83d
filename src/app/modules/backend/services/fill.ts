/**
 * Puts values into the `{name}` places of an address, encoded so that a value stays one value
 * whatever it holds.
 */
export function fill(template: string, values: Record<string, unknown>): string {
  return template.replace(/\{(\w+)\}/g, (_, name) => encodeURIComponent(String(values[name])));
}
