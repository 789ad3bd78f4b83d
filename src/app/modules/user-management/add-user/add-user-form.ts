/*
 * Describes the fields of the form for a new user and turns its value into the registration that
 * is sent. `registrationOf()` reads `form.value`, which leaves out disabled controls, so passwords
 * that were never enabled don't get into the request. The company comes in as an argument; the
 * form's own `companyId` and `companyName` are not copied.
 */
import type { Form, FormOf } from '../../../core/formbuilder';
import { EMAIL, NAME, PASSWORD } from '../../../core/formbuilder';
import type { UserRegistration } from '../../../entity';

export interface NewUser {
  firstName: string;
  mobile: string;
  password: string;
  confirmPassword: string;
  userName: string;
  email: string;
  groupId: string;
  companyId: string;
  companyName: string;
  tarrif: string;
}

/**
 * `tarrif` takes up to ten digits, or up to seven with one or two decimals: "1234567.89" passes,
 * "12345678.9" and "5." don't.
 */
export const ADD_USER_FORM: Form<NewUser> = {
  elements: [
    { key: 'firstName', active: true, required: true, regex: NAME },
    { key: 'mobile', active: true, required: true },
    { key: 'password', active: true, required: true, regex: PASSWORD },
    { key: 'confirmPassword', active: true, required: true },
    { key: 'userName', active: true, required: true, regex: NAME },
    { key: 'email', active: true, required: false, regex: EMAIL },
    { key: 'groupId', active: true, required: true },
    { key: 'companyId', active: true, required: true },
    { key: 'companyName', active: true, required: true },
    {
      key: 'tarrif',
      type: 'number',
      active: true,
      required: true,
      regex: /^(\d{1,10}|\d{1,7}[.]\d{1,2})$/,
    },
  ],
};

/** What the identity service takes. Fields that are switched off stay out of it. */
export function registrationOf(
  form: FormOf<NewUser>,
  company: UserRegistration['applicationData']['company'],
): UserRegistration {
  // A disabled password is `undefined` here, and then both password keys are missing from the
  // result. An empty text would still be sent.
  const { mobile, password, confirmPassword, userName, groupId, email, ...user } = form.value;
  const { firstName = '', tarrif = '' } = user;
  return {
    mobile: mobile ?? '',
    ...(password !== undefined && { confirmPassword, password }),
    userName: userName ?? '',
    groupId: groupId ?? '',
    applicationData: {
      company,
      profile: { firstName },
      tariff: tarrif,
    },
    email: email ?? '',
  };
}
