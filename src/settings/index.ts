export {
  appSettingProvider,
  loadSettings,
  setArea,
  setLanguage,
  setPostAnonymousMode,
  type Setting,
} from './app-setting'
export { knownLanguage, languageDisplayName, languageMap } from './languages'
export * from './update-check'
