export {
  AntiAbuseException,
  AntiAbusePermissionException,
  mapAntiAbuseError,
  showRateLimitedDialog,
} from './anti-abuse'
export { checkDeviceBan, launchSessionReports } from './startup'
export { guardWithdrawnUser, showRequireLoginDialog } from './guards'
export { logout } from './logout'
export { languageSheet } from './sheets'
export { isLoggedIn, refreshUserInfo, userInfoProvider, useUserInfo } from './user-info'
