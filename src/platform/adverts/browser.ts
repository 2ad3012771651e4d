/*
 * Simulates the four ad networks behind the same `Adverts` interface that phones use, with each
 * outcome picked by the developer in a panel. A watched ad or a finished mission is first reported
 * to the local backend, and only then are the caller's callbacks run. Two module variables carry
 * state between calls: Pangle's `show` plays what the last `load` stored, and Tapjoy's offerwall
 * reports the user from the last `setUserId`.
 */
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { AdError, type Adverts, type AdvertEvents } from './adverts'

const panels = () => import('#/app/simulators/adverts')

/** Makes the fake ad network of the local backend call our server, as the network does when an ad or a mission ends. */
async function reportAsNetwork(what: 'watched' | 'missions', body: object): Promise<void> {
  const url = `${Environment.supabaseUrl}/fakes/adverts/${what}`
  const response = await fetch(url, { method: 'POST', body: JSON.stringify(body) })
  if (!response.ok) logger.error(`The fake ad network responded with ${response.status}`)
}

/**
 * Waits for the report before `onEarned`, so the server has already been told of the claim when
 * the app reacts to the reward. An error status is only logged, and both callbacks still run. An
 * unwatched ad has nothing to wait for: `onClosed` then runs synchronously, before the caller's
 * `show` has resolved.
 */
async function play(isWatched: boolean, claim: string, { onEarned, onClosed }: AdvertEvents): Promise<void> {
  if (isWatched) {
    await reportAsNetwork('watched', { claim })
    onEarned({ type: 'candy', amount: 1 })
  }
  onClosed()
}

async function showOfferwall(network: string, userId: string, onClosed = () => {}): Promise<void> {
  const { chooseMission } = await panels()
  const visit = chooseMission(network).then((isDone) =>
    isDone ? reportAsNetwork('missions', { network, userId, amount: 30 }) : undefined,
  )
  // Not awaited, because the offerwall call resolves once the panel is open, not when it is
  // closed. `onClosed` runs after the mission has been reported, or directly if none was done.
  void visit.finally(onClosed)
}

let tapjoyUser = ''

/** The loaded Pangle ad: its claim, and the outcome that the developer has chosen. */
let loaded = { isWatched: false, isShown: false, claim: '' }

/** Simulates the ads and offerwalls of a phone. The developer chooses each outcome in a panel. */
export const adverts: Adverts = {
  admob: {
    start: async () => {},
    async loadRewarded() {
      const outcome = await (await panels()).chooseAd('AdMob')
      // Never settles, like a network that does not answer. The caller needs its own timeout to
      // get past it.
      if (outcome === 'silence') return new Promise(() => {})
      if (outcome === 'noFill') throw new AdError('load', 'No fill.', 3)
      if (outcome === 'error') throw new AdError('load', 'Internal error.', 0)
      return {
        source: { sourceName: 'Simulator' },
        async show({ customData }, events) {
          if (outcome === 'failsToShow') throw new AdError('show', 'The ad has already been shown.', 1)
          void play(outcome === 'watched', customData, events)
        },
      }
    },
    async showBanner(unitId, { width, height }, container) {
      const box = document.createElement('div')
      box.textContent = `${unitId} · ${width} × ${height}`
      box.className = 'grid size-full place-items-center bg-grey-200 text-12 text-grey-700'
      container.append(box)
      return () => box.remove()
    },
  },
  pangle: {
    init: async () => true,
    async load(_placement, mediaExtra) {
      const outcome = await (await panels()).chooseAd('Pangle')
      if (outcome === 'silence') return new Promise(() => {})
      if (outcome === 'error') throw new AdError('load', 'Internal error.')
      // Takes the part after the first `,v2.`: from `abc,v2.xyz` the claim is `xyz`.
      const [, claim = ''] = mediaExtra.split(',v2.')
      loaded = { isWatched: outcome === 'watched', isShown: outcome !== 'failsToShow', claim }
      // No fill resolves to false, whereas 'error' rejects: the two kinds of failure that the
      // `Pangle` interface allows. An ad that will fail to show still counts as loaded here.
      return outcome !== 'noFill'
    },
    async show(listener) {
      const { isWatched, isShown, claim } = loaded
      if (!isShown) return false
      // Sent before `play`, so that the listener gets 'shown', then 'earned' if the ad was
      // watched, then 'closed'.
      listener('shown')
      void play(isWatched, claim, { onEarned: () => listener('earned'), onClosed: () => listener('closed') })
      return true
    },
  },
  tapjoy: {
    connect: async () => {},
    setUserId: async (userId) => void (tapjoyUser = userId),
    showPlacement: (_name, _entryPoint, _signal, onClosed) => showOfferwall('tapjoy', tapjoyUser, onClosed),
  },
  pincrux: { startOfferwall: (_publicKey, userId) => showOfferwall('pincrux', userId) },
}
