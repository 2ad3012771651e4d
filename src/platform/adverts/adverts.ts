/** Why a network shows nothing, in its own words, and how far it had come. */
export class AdError extends Error {
  override readonly name = 'AdError'

  constructor(
    readonly phase: 'start' | 'load' | 'show',
    message: string,
    /** AdMob's number for it. */
    readonly code?: number,
  ) {
    super(message)
  }
}

/** Waits for a network that tells its failures only as texts. */
export const withAdError = <Answer>(phase: AdError['phase'], answer: Promise<Answer>): Promise<Answer> =>
  answer.catch((error: unknown) => {
    throw new AdError(phase, error instanceof Error ? error.message : String(error))
  })

/** What the network's server tells ours once an advert was watched. */
export interface Verification {
  readonly userId: string
  /** The signed word of our server that the advert is worth something. */
  readonly customData: string
}

/** What the network calls the reward; what it is worth is for our server to say. */
export interface EarnedReward {
  readonly type: string
  readonly amount: number
}

export interface AdvertEvents {
  readonly onEarned: (reward: EarnedReward) => void
  readonly onClosed: () => void
}

/** Through whom AdMob has got an advert, as far as that is known. */
export interface AdSource {
  readonly sourceName?: string
  readonly sourceId?: string
  readonly adapter?: string
  readonly responseId?: string
}

/** An advert that has come and can be shown once. */
export interface RewardedAd {
  readonly source: AdSource
  /** Resolves when it is on screen. */
  readonly show: (verification: Verification, events: AdvertEvents) => Promise<void>
}

export interface BannerSize {
  readonly width: number
  readonly height: number
}

export interface AdMob {
  start(this: void): Promise<void>
  loadRewarded(this: void, unitId: string): Promise<RewardedAd>
  /** Puts a banner into its place in the page. Answers how to take it away. */
  showBanner(this: void, unitId: string, size: BannerSize, place: HTMLElement): Promise<() => void>
}

export type PangleEvent = 'shown' | 'closed' | 'earned' | 'failed'

/** Each call answers whether it worked, or fails. */
export interface Pangle {
  init(this: void, appId: string): Promise<boolean>
  load(this: void, placementId: string, mediaExtra: string): Promise<boolean>
  show(this: void, listener: (event: PangleEvent) => void): Promise<boolean>
}

export interface Tapjoy {
  connect(this: void, sdkKey: string): Promise<void>
  setUserId(this: void, userId: string): Promise<void>
  /** Fetches what stands at a place of the wall and resolves when it is on screen, unless the signal ends before. */
  showPlacement(this: void, name: string, entryPoint: number, signal: AbortSignal, onClosed: () => void): Promise<void>
}

export interface Pincrux {
  /** Nothing comes back from this wall. */
  startOfferwall(this: void, publicKey: string, userId: string): Promise<void>
}

export interface Adverts {
  readonly admob: AdMob
  readonly pangle: Pangle
  readonly tapjoy: Tapjoy
  readonly pincrux: Pincrux
}
