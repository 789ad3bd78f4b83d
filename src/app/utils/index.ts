export { CookieHelperService, SESSION_KEY, slotKey } from './cookie-helper.service';
export { ReqInterceptorService, tokenSentWith, type SentToken } from './req-interceptor.service';
export { windowSlot } from './window-slot';
