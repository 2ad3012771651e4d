import type { ProviderServices } from './provider'
import { QuorviAuthException } from './quorvi-auth-exception'

/** Simulates the providers, with users of the local backend. */
export const services: ProviderServices = {
  async signIn(provider, state) {
    // Other backends reject its tokens. This condition also removes the simulator from other builds.
    if (import.meta.env.VITE_ENVIRONMENT !== 'local') throw new QuorviAuthException('unsupported_provider', provider)
    const { chooseAccount } = await import('#/app/simulators/sign-in')
    return chooseAccount(provider, state)
  },
  signOut: async () => undefined,
}
