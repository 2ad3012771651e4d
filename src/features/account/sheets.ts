import { overlay } from '#/navigation'
import type { SignInProvider } from '#/platform/sign-in'

export const providerSheet = overlay<Record<never, never>, SignInProvider>('ProviderSheet', () =>
  import('./ProviderSheet').then((module) => module.ProviderSheet),
)
export const languageSheet = overlay('LanguageSheet', () =>
  import('./LanguageSheet').then((module) => module.LanguageSheet),
)
