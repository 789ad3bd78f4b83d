/** A phone number in its two parts. Stored and sent they are one text: "+91-9810012345". */
export interface PhoneNumber {
  /** With its plus sign; empty when none is known. */
  code: string;
  digits: string;
}

/** Reads a stored number. What has no country code before its first hyphen is all number. */
export function splitPhone(stored: string | null | undefined): PhoneNumber {
  const text = String(stored ?? '');
  const code = /^\s*(\+\d{1,4})-/.exec(text)?.[1] ?? '';
  return { code, digits: onlyDigits(text.slice(text.indexOf(code) + code.length)) };
}

export function joinPhone({ code, digits }: PhoneNumber): string {
  return `${code}-${digits}`;
}

export function onlyDigits(text: string): string {
  return text.replace(/\D/g, '');
}

/** "9810012345" as "(981)-001-2345", as far as there are digits. */
export function maskPhone(digits: string): string {
  const [area, middle, rest] = [digits.slice(0, 3), digits.slice(3, 6), digits.slice(6)];
  return (area && `(${area}`) + (middle && `)-${middle}`) + (rest && `-${rest}`);
}
