export { ActAsService } from './act-as.service';
export { CookieHelperService, SESSION_KEY, slotKey } from './cookie-helper.service';
export { ReqInterceptorService, tokenSentWith, type SentToken } from './req-interceptor.service';
export { ActAsAuthorizerGuard, AppGuard, LoginGuard } from './session-guards';
export { windowSlot } from './window-slot';
