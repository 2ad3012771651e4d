import type { ProviderServices } from './provider'

/** A small page stands for the three services; whoever it lets in, the local backend knows. */
export const services: ProviderServices = {
  async signIn(provider, state) {
    const { chooseAccount } = await import('#/app/simulators/sign-in')
    return chooseAccount(provider, state)
  },
  signOut: async () => undefined,
}
