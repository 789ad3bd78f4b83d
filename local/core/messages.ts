import { randomBytes, randomInt } from 'node:crypto';
import { clock, MINUTE } from './clock';

/** A text message or mail that a real service would send. Here it goes to the console. */
export interface Message {
  to: string;
  text: string;
  /** The one-time password in it. */
  otp: string;
  /** Ends the address of the e-mail verification page. */
  linkToken: string;
  expires: number;
  wrongTries: number;
}

const TRIES = 5;
const sent: Message[] = [];

export const messages = {
  all: () => sent,

  sendOtp(to: string): Message {
    const otp = `${randomInt(1_000_000)}`.padStart(6, '0');
    const linkToken = randomBytes(16).toString('hex');
    const link = to.includes('@')
      ? ` Confirm this address: #/identity/verify/email/${linkToken}`
      : '';
    const text = `Your one-time password is ${otp}.${link}`;
    const message = { to, text, otp, linkToken, expires: clock.now() + 10 * MINUTE, wrongTries: 0 };
    sent.push(message);
    console.log(`Message to ${to}: ${text}`);
    return message;
  },

  /** True once: a one-time password that was accepted is used up, and so is one guessed at too often. */
  acceptOtp(to: string, otp: string): boolean {
    const last = sent.filter((message) => message.to === to).at(-1);
    if (!last || last.expires < clock.now() || last.wrongTries >= TRIES) {
      return false;
    }
    const right = last.otp === otp;
    last.wrongTries = right ? TRIES : last.wrongTries + 1;
    return right;
  },

  acceptLink(linkToken: string): boolean {
    const message = sent.find((candidate) => candidate.linkToken === linkToken);
    if (!message || message.expires < clock.now()) {
      return false;
    }
    message.expires = 0;
    return true;
  },

  reset(): void {
    sent.length = 0;
  },
};
