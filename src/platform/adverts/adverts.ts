/** An ad network failed in this phase. The message is the network's own. */
export class AdError extends Error {
  override readonly name = 'AdError'

  constructor(
    readonly phase: 'start' | 'load' | 'show',
    message: string,
    /** AdMob's error code. Other networks have none. */
    readonly code?: number,
  ) {
    super(message)
  }
}

/** Turns a rejection into an `AdError`, for networks whose errors are only messages. */
export const withAdError = <Result>(phase: AdError['phase'], call: Promise<Result>): Promise<Result> =>
  call.catch((error: unknown) => {
    throw new AdError(phase, error instanceof Error ? error.message : String(error))
  })

/** The network's server sends this to our server when the ad has been watched. */
export interface Verification {
  readonly userId: string
  /** The claim to a reward that our server has signed for this ad. */
  readonly customData: string
}

/** As configured at the network. Our server decides how much candy is granted. */
export interface EarnedReward {
  readonly type: string
  readonly amount: number
}

export interface AdvertEvents {
  /** May be called after `onClosed`. */
  readonly onEarned: (reward: EarnedReward) => void
  readonly onClosed: () => void
}

/** The network from which AdMob got the ad, as far as AdMob reports it. */
export interface AdSource {
  readonly sourceName?: string
  readonly sourceId?: string
  readonly adapter?: string
  readonly responseId?: string
}

/** A loaded ad. It can be shown once. */
export interface RewardedAd {
  readonly source: AdSource
  /** Resolves when the ad is on screen. */
  readonly show: (verification: Verification, events: AdvertEvents) => Promise<void>
}

export interface BannerSize {
  readonly width: number
  readonly height: number
}

export interface AdMob {
  start(this: void): Promise<void>
  loadRewarded(this: void, unitId: string): Promise<RewardedAd>
  /** Shows a banner over the container. Resolves to a function that removes it. */
  showBanner(this: void, unitId: string, size: BannerSize, container: HTMLElement): Promise<() => void>
}

export type PangleEvent = 'shown' | 'closed' | 'earned' | 'failed'

/** After a failure a call either resolves to false or rejects. */
export interface Pangle {
  init(this: void, appId: string): Promise<boolean>
  load(this: void, placementId: string, mediaExtra: string): Promise<boolean>
  show(this: void, listener: (event: PangleEvent) => void): Promise<boolean>
}

export interface Tapjoy {
  connect(this: void, sdkKey: string): Promise<void>
  setUserId(this: void, userId: string): Promise<void>
  /** Loads the offerwall and resolves when it is on screen. Not shown if the signal aborts while it loads. */
  showPlacement(this: void, name: string, entryPoint: number, signal: AbortSignal, onClosed: () => void): Promise<void>
}

export interface Pincrux {
  /** Opens the offerwall. Pincrux does not report when the user closes it. */
  startOfferwall(this: void, publicKey: string, userId: string): Promise<void>
}

export interface Adverts {
  readonly admob: AdMob
  readonly pangle: Pangle
  readonly tapjoy: Tapjoy
  readonly pincrux: Pincrux
}
