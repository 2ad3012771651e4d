import { Environment } from '#/platform/environment'
import { closeSignInPage, openSignInPage } from '#/platform/links'
import { globalStorage } from '#/platform/preferences'

import type { SignInProvider } from './provider'
import { QuorviAuthException } from './quorvi-auth-exception'

/** The deep link to which the backend redirects the browser. */
const REDIRECT_URL = 'quorvi://auth/callback'

const verifierKey = 'supabase.auth.token-code-verifier'

async function challengeOf(verifier: string): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))
  const text = btoa(String.fromCharCode(...new Uint8Array(hash)))
  return text.replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '')
}

/**
 * Opens the sign-in page of the provider in the phone's browser (OAuth with PKCE). The code verifier is stored, because the
 * phone may kill the app while the browser is open.
 */
export async function startBrowserSignIn(provider: SignInProvider): Promise<null> {
  const verifier = `${crypto.randomUUID()}${crypto.randomUUID()}`
  await globalStorage.saveData(verifierKey, verifier)
  const query = new URLSearchParams({
    provider,
    redirect_to: REDIRECT_URL,
    code_challenge: await challengeOf(verifier),
    code_challenge_method: 's256',
    // The browser may be signed in with another account than the user wants.
    prompt: 'select_account',
  })
  if (await openSignInPage(`${Environment.supabaseUrl}/auth/v1/authorize?${query}`)) return null
  throw new QuorviAuthException('unknown')
}

/** Returns the code verifier of the last sign-in once, and closes its page. */
export async function takeCodeVerifier(): Promise<string | null> {
  void closeSignInPage()
  const verifier = await globalStorage.loadData(verifierKey)
  await globalStorage.removeData(verifierKey)
  return verifier
}
