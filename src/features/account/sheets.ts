/*
 * Declares two sheets of the account feature, whose components are imported only when the overlay
 * calls the loader. Each resolves to the user's choice.
 */
import { overlay } from '#/navigation'
import type { SignInProvider } from '#/platform/sign-in'

export const providerSheet = overlay<Record<never, never>, SignInProvider>('ProviderSheet', () =>
  import('./sign-in/ProviderSheet').then((module) => module.ProviderSheet),
)
/** Resolves to the code of the chosen language. */
export const languageSheet = overlay<Record<never, never>, string>('LanguageSheet', () =>
  import('./LanguageSheet').then((module) => module.LanguageSheet),
)
