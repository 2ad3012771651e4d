export {
  AntiAbuseException,
  AntiAbusePermissionException,
  mapAntiAbuseError,
  showRateLimitedDialog,
} from './anti-abuse'
export { checkDeviceBan } from './device-ban'
export { guardWithdrawnUser, showRequireLoginDialog } from './guards'
export { logout } from './logout'
export { languageSheet } from './sheets'
export { isLoggedIn, refreshUserInfo, userInfoProvider, useUserInfo } from './user-info'
