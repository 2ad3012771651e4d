export {
  appSettingProvider,
  loadSettings,
  setArea,
  setLanguage,
  setPostAnonymousMode,
  setPushNotifications,
} from './app-setting'
export { languageDisplayName, languageMap } from './languages'
export * from './update-check'
