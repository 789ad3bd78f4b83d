/**
 * Puts values into the `{name}` places of an address, encoded so that a value stays one value
 * whatever it holds.
 */
export function fill(template: string, values: Record<string, unknown>): string {
  return template.replace(/\{(\w+)\}/g, (_, name, at) => {
    const value = encodeURIComponent(String(values[name]));
    // Browsers take "." and ".." in a path for steps out of it, even when they are encoded once.
    const isStep = /^\.\.?$/.test(value) && !template.slice(0, at).includes('?');
    return isStep ? value.replaceAll('.', '%252E') : value;
  });
}
