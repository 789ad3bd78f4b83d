/*
 * Signs users in and out, changes their passwords and confirms mobile numbers and mail addresses.
 * The handlers find a row in the shared `users` table, check the proof that came with the request,
 * and then change that row in place or hand it to `sessions.begin`. A failed check ends in
 * `refuse`, whose call stands where a value is needed because nothing after it runs.
 */
import { Refusal, refuse } from './core/answers';
import { anyText, oneOf, read, text } from './core/fields';
import { messages } from './core/messages';
import type { Domain } from './core/services';
import { sessions } from './core/sessions';
import { parentOf } from './school/students';
import { tenants } from './tenants';
import { subUser, users, type UserRow } from './users';

/**
 * The anchors make the whole text count, and \S shuts out every kind of white space: "abcd 1234"
 * has nine characters but fails on its blank.
 */
const PASSWORD = /^\S{8,24}$/;
const CHANGE_PASSWORD = 406;

export const identityOperations: Domain = ({ iam, api }) => {
  iam.open.get('tenant/application/profile', () => ({ tenant: tenants.current().profile }));
  iam.open.get('tenant/application/policies', () => tenants.current().policies);

  iam.open.post('session/login', ({ body }) => {
    const { userId, password, loginUsing } = read(body, {
      userId: text,
      password: text,
      loginUsing: oneOf('', 'username', 'email'),
    });
    // An empty `loginUsing` is falsy and so means the mobile number; the other two values pass as
    // they are.
    const user = userWith(loginUsing || 'mobile', userId, password);
    // Asked only after the password has matched, so a wrong password is refused alike whether or
    // not a change is due. `setPassword` clears the flag, after which this login goes through.
    if (user.mustChangePassword) {
      refuse('Please choose a new password', CHANGE_PASSWORD);
    }
    return sessions.begin(user);
  });

  iam.open.post('password/reset', ({ body }) => {
    const change = read(body, {
      userId: text,
      oldPassword: text,
      password: text,
      confirmPassword: text,
      resetUsing: oneOf('mobile', 'username', 'email'),
    });
    // The old password takes the place of a session here; password/change below takes the user
    // from the session instead.
    const user = userWith(change.resetUsing, change.userId, change.oldPassword);
    setPassword(user, change);
  });

  iam.post('password/change', 'CHANGE_PASSWORD', ({ user, body }) => {
    setPassword(user, read(body, { password: text, confirmPassword: text }));
  });

  api.open.post('student/verify', ({ body }) => {
    const { schoolId, admissionNumber } = read(body, { schoolId: text, admissionNumber: text });
    const parent = parentOf(schoolId, admissionNumber);
    if (!parent) {
      // The sign-in page tells this case by the missing number.
      return {};
    }
    messages.sendOtp(parent.mobile);
    return { mobile: parent.mobile };
  });

  iam.open.post('session/login/otp', ({ body }) => {
    const { mobile, otp } = read(body, { mobile: text, otp: text });
    // The code is checked before the lookup. A wrong code and an unknown number both leave `user`
    // falsy and end in the same refusal.
    const user =
      messages.acceptOtp(mobile, otp) && users.all().find((row) => row.mobile === mobile);
    return sessions.begin(user || refuse('The one-time password is wrong or too old'));
  });

  iam.open.post('sendotp/email', ({ body }) => {
    const email = read(body, { emailId: text }).emailId.toLowerCase();
    const user =
      users.all().find((row) => row.email === email) ?? refuse('No account has this address');
    messages.sendOtp(user.email);
  });

  iam.open.post('verify/email', ({ body }) => {
    if (!messages.acceptLink(read(body, { token: text }).token)) {
      refuse('This link is wrong or too old');
    }
  });

  iam.open.post('verify/mobile', ({ body }) => {
    const { mobile, otp } = read(body, { mobile: text, otp: text });
    const email = users.all().find((row) => row.mobile === mobile)?.email ?? '';
    if (!messages.acceptOtp(mobile, otp) && !messages.acceptOtp(email, otp)) {
      refuse('The one-time password is wrong or too old');
    }
  });

  iam.get('group', ({ user }) => user.roles);

  iam.get('session/logout', ({ token }) => sessions.end(token));

  iam.post('session/actas', 'anybody', ({ user, body }) =>
    sessions.begin(subUser(user, read(body, { userId: anyText }).userId)),
  );
};

function userWith(
  field: 'mobile' | 'username' | 'email',
  value: string,
  password: string,
): UserRow {
  // Requests say 'username' where the row has `userName`; the other two names are the same on both
  // sides.
  const key = field === 'username' ? 'userName' : field;
  const user = users.all().find((row) => row[key].toLowerCase() === value.toLowerCase());
  // A row may hold an empty password, as a parent registered with a student does. The first test
  // keeps such a row from matching an empty input.
  return user?.password && user.password === password
    ? user
    : refuse('The user or the password is wrong');
}

function setPassword(user: UserRow, change: { password: string; confirmPassword: string }): void {
  if (!PASSWORD.test(change.password)) {
    throw new Refusal(['A password has 8 to 24 characters and no blank']);
  }
  if (change.password !== change.confirmPassword) {
    refuse('The two passwords differ');
  }
  // Reached only when both checks have passed, so a refused change leaves the old password and the
  // flag as they were.
  user.password = change.password;
  user.mustChangePassword = false;
}
