import { overlay, show } from '#/navigation'

const adverts = {
  watched: 'Watched',
  closed: 'Closed early',
  noFill: 'No fill',
  error: 'Load error',
  failsToShow: 'Fails to show',
  silence: 'Never answers',
} as const
const missions = { done: 'Done', closed: 'Close' } as const

export interface AdvertPanelProps {
  readonly network: string
  /** The labels by outcome. The first one is the primary button. */
  readonly choices: Readonly<Record<string, string>>
}

const advertPanel = overlay<AdvertPanelProps, string>('AdvertPanel', () =>
  import('./AdvertPanel').then((module) => module.AdvertPanel),
)

/** Simulates an ad of the network. Resolves to the chosen outcome. */
export const chooseAd = async (network: string) =>
  ((await show(advertPanel({ network, choices: adverts }))) ?? 'closed') as keyof typeof adverts

/** Simulates an offerwall. Resolves to true if the mission was completed. */
export const chooseMission = async (network: string): Promise<boolean> =>
  (await show(advertPanel({ network, choices: missions }))) === 'done'
