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
  /** The first one is what a person should do. */
  readonly choices: Readonly<Record<string, string>>
}

const advertPanel = overlay<AdvertPanelProps, string>('AdvertPanel', () =>
  import('./AdvertPanel').then((module) => module.AdvertPanel),
)

/** What becomes of the advert that a network was asked for. */
export const chooseAd = async (network: string) =>
  ((await show(advertPanel({ network, choices: adverts }))) ?? 'closed') as keyof typeof adverts

/** Whether a mission of the wall was done. */
export const chooseMission = async (network: string): Promise<boolean> =>
  (await show(advertPanel({ network, choices: missions }))) === 'done'
