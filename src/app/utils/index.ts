export { ActAsService } from './act-as.service';
export { CookieHelperService, SESSION_KEY, isToken, slotKey } from './cookie-helper.service';
export { ReqInterceptorService, isOwnServer, tokenSentWith } from './req-interceptor.service';
export { askServerTime, knowsServerTime, learnServerTime, serverNow } from './server-time';
export { ActAsAuthorizerGuard, AppGuard, LoginGuard } from './session-guards';
export { ViewTable } from './view-table';
export { windowSlot } from './window-slot';
export { ApplicationLayoutService } from './application-layout.service';
export { ApplicationMapManagerService } from './application-map-manager.service';
export { copyText } from './copy-text';
export { onCloseRequest } from './close-request';
export { PageHistory, closedByBack } from './closed-by-back';
export { Commands } from './commands';
export { endOfDay, noonOf, startOfDay, timeNow, today } from './days';
export { enableBeforeEnter } from './enable-before-enter';
export { ExceptionUtil } from './exception-util';
export {
  beginAt,
  focusPlace,
  isFocusLost,
  keepFocus,
  returnFocus,
  type FocusPlace,
} from './focus-place';
export { mediaQuery } from './media-query';
export { NavigationChangeService } from './navigation-change.service';
export { isSending } from './is-sending';
export { isWide } from './is-wide';
export { NavigationService } from './navigation.service';
export { knotsToKmh, toNumber } from './numbers';
export { NotificationUtilService } from './notification-util.service';
export { nameOf } from './person-name';
export { PageLayers } from './page-layers';
export { askBeforeStart, hasChanges, startAnew, watchChanges } from './start-anew';
export { RecordMessages, type ListPlace } from './record-messages';
export { ignoreSecondPress } from './second-press';
export { SignedInSession, type StoredToken } from './signed-in-session';
export { pageEnds, startNextPage } from './next-page';
export { TenantHelperService, holdsPolicy, signInRoute, tenantFile } from './tenant-helper.service';
export { UserProfileService } from './user-profile.service';
export { UserService } from './user.service';
export { whenIdle } from './when-idle';
