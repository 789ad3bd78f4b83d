import { Injectable } from '@angular/core';

/** Key of the session token; an act-as window has a token of its own under `slotKey`. */
export const SESSION_KEY = 'auth-token';

export function slotKey(slot: number): string {
  return `acting_${slot}`;
}

/** Servers also answer `null`, an empty text or an object where there is no token. */
export function isToken(answer: unknown): answer is string {
  return typeof answer === 'string' && answer.trim() !== '';
}

/** The token store. It keeps the tokens in local storage, which all windows share. */
@Injectable({ providedIn: 'root' })
export class CookieHelperService {
  /** The stored text; empty when there is none or the browser refuses storage. */
  fetch(key: string): string {
    try {
      return localStorage.getItem(key) ?? '';
    } catch {
      return '';
    }
  }

  setToken(key: string, value: string): void {
    localStorage.setItem(key, value);
  }

  remove(key: string): void {
    localStorage.removeItem(key);
  }

  removeAll(): void {
    localStorage.clear();
  }

  /** The page's real cookies by name. */
  fetchAll(): Record<string, string> {
    const cookies = document.cookie.split('; ').filter(Boolean);
    return Object.fromEntries(
      cookies.map((cookie) => {
        const [name, ...value] = cookie.split('=');
        return [name, value.join('=')];
      }),
    );
  }
}
