export type SignInProvider = 'apple' | 'google' | 'kakao'

/** By which the backend knows the person. */
export interface IdToken {
  readonly idToken: string
  /** Where the token holds a mark: that of which it is the hash. */
  readonly nonce?: string
}

/** What a provider's service answers once the person has agreed. */
export interface ProviderResult extends Omit<IdToken, 'idToken'> {
  readonly idToken: string | null
  /** The state that came back with the answer, where the service hands it over. */
  readonly state?: string
}

/** The services of the providers. What they foresee fails with a `QuorviAuthException`. */
export interface ProviderServices {
  /** `null` where the person agrees in the phone's browser: the answer then comes as a link. */
  signIn(this: void, provider: SignInProvider, state: string): Promise<ProviderResult | null>
  signOut(this: void, provider: SignInProvider): Promise<void>
}
