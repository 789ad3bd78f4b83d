import type { PasswordReset } from '../../entity';
import type { Form } from '../../core/formbuilder';

/** How users name themselves. */
export type LoginMode = PasswordReset['resetUsing'];

export interface LoginValues {
  code: string;
  loginUsing: LoginMode | '';
  userId: string;
  password: string;
  staySignedIn: boolean | '';
}

export const LOGIN_FORM: Form<LoginValues> = {
  elements: [
    { key: 'code', active: true, required: false },
    { key: 'loginUsing', active: true, required: true },
    { key: 'userId', active: true, required: true },
    { key: 'password', active: true, required: true },
    { key: 'staySignedIn', active: true, required: false },
  ],
};

export const EMPTY_LOGIN: LoginValues = {
  code: '+91',
  loginUsing: 'mobile',
  userId: '',
  password: '',
  staySignedIn: '',
};

export function isMobileNumber(text: string): boolean {
  return /^\d{10}$/.test(text);
}

/** A rough check for typing errors. It turns down some good addresses, so it never stops a sign-in. */
export function looksLikeEmail(text: string): boolean {
  return /^\w+@[A-Za-z_]+\.[A-Za-z]{2,3}$/.test(text);
}
