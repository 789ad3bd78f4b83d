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

const element = { type: 'text', active: true, required: true };

export const LOGIN_FORM: Form<LoginValues> = {
  name: 'Login',
  title: 'Login',
  save: null,
  reset: null,
  elements: [
    { ...element, key: 'code', required: false },
    { ...element, key: 'loginUsing' },
    { ...element, key: 'userId' },
    { ...element, key: 'password', type: 'password' },
    { ...element, key: 'staySignedIn', required: false },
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
