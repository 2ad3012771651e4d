/*
 * Lets a developer play the provider's part in a sign-in. `chooseAccount` shows an overlay page,
 * waits for the account or failure picked there, and turns it into a result or an exception.
 */
import { overlay, show } from '#/navigation'
import type { ProviderResult, SignInProvider } from '#/platform/sign-in/provider'
import { QuorviAuthException } from '#/platform/sign-in/quorvi-auth-exception'

import type { Account } from './accounts'

/** The chosen account, or a failure. */
export type SimulatedResult = Account | 'canceled' | 'offline' | 'noToken' | 'otherState'

const providerPage = overlay<{ provider: SignInProvider }, SimulatedResult>('ProviderSimulator', () =>
  import('./ProviderSimulator').then((module) => module.ProviderSimulator),
)

function idToken(provider: SignInProvider, { email, name }: Account): string {
  const bytes = new TextEncoder().encode(JSON.stringify({ provider, sub: email, email, name }))
  // `btoa` throws on characters above U+00FF, so a Korean name has to become UTF-8 bytes first.
  const text = btoa(String.fromCharCode(...bytes))
  return `local.${text.replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '')}`
}

export async function chooseAccount(provider: SignInProvider, state: string): Promise<ProviderResult> {
  // A page that closes without a result counts as canceled.
  const result = (await show(providerPage({ provider }))) ?? 'canceled'
  if (result === 'canceled') throw new QuorviAuthException('canceled')
  if (result === 'offline') throw new QuorviAuthException('network_error')
  if (result === 'noToken') return { idToken: null, state }
  // Succeeds with a token but answers with a different state, for callers that compare the two.
  if (result === 'otherState')
    return { idToken: idToken(provider, { email: 'new@fans.test', name: '' }), state: 'other' }
  return { idToken: idToken(provider, result), state }
}
