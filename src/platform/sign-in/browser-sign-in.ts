import { Environment } from '#/platform/environment'
import { closeSignInPage, openSignInPage } from '#/platform/links'
import { globalStorage } from '#/platform/preferences'

import type { SignInProvider } from './provider'
import { QuorviAuthException } from './quorvi-auth-exception'

/** Where the backend sends the browser back to. */
const wayBack = 'quorvi://auth/callback'

const verifierKey = 'supabase.auth.token-code-verifier'

async function challengeOf(verifier: string): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))
  const text = btoa(String.fromCharCode(...new Uint8Array(hash)))
  return text.replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '')
}

/**
 * Lets the person agree at the provider in the phone's browser, as the backend does it for web pages. The phone may end
 * the application meanwhile: what proves that the request was ours outlasts that.
 */
export async function startBrowserSignIn(provider: SignInProvider): Promise<null> {
  const verifier = `${crypto.randomUUID()}${crypto.randomUUID()}`
  await globalStorage.saveData(verifierKey, verifier)
  const query = new URLSearchParams({
    provider,
    redirect_to: wayBack,
    code_challenge: await challengeOf(verifier),
    code_challenge_method: 's256',
    // The browser may know somebody already, who is not always the one that is meant.
    prompt: 'select_account',
  })
  if (await openSignInPage(`${Environment.supabaseUrl}/auth/v1/authorize?${query}`)) return null
  throw new QuorviAuthException('unknown')
}

/** What proves that the last request was ours, once. Its answer has come, and the browser can go. */
export async function takeCodeVerifier(): Promise<string | null> {
  void closeSignInPage()
  const verifier = await globalStorage.loadData(verifierKey)
  await globalStorage.removeData(verifierKey)
  return verifier
}
