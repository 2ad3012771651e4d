import type { ProviderServices } from './provider'
import { QuorviAuthException } from './quorvi-auth-exception'

/** A small page stands for the three services; whoever it lets in, the local backend knows. */
export const services: ProviderServices = {
  async signIn(provider, state) {
    // No other backend believes it, and the build leaves it out.
    if (import.meta.env.VITE_ENVIRONMENT !== 'local') throw new QuorviAuthException('unsupported_provider', provider)
    const { chooseAccount } = await import('#/app/simulators/sign-in')
    return chooseAccount(provider, state)
  },
  signOut: async () => undefined,
}
