import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { AdError, type Adverts, type AdvertEvents } from './adverts'

const panels = () => import('#/app/simulators/adverts')

/** The companies' own servers tell ours what a person has done. Only the local backend has stand-ins for them. */
async function reportAsNetwork(what: 'watched' | 'missions', body: object): Promise<void> {
  const address = `${Environment.supabaseUrl}/fakes/adverts/${what}`
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(body) })
  if (!answer.ok) logger.error(`The report of an advert was answered with ${answer.status}`)
}

async function play(isWatched: boolean, claim: string, { onEarned, onClosed }: AdvertEvents): Promise<void> {
  if (isWatched) {
    await reportAsNetwork('watched', { claim })
    onEarned({ type: 'candy', amount: 1 })
  }
  onClosed()
}

async function showWall(network: string, userId: string, onClosed = () => {}): Promise<void> {
  const { chooseMission } = await panels()
  const wall = chooseMission(network).then((isDone) =>
    isDone ? reportAsNetwork('missions', { network, userId, amount: 30 }) : undefined,
  )
  void wall.finally(onClosed)
}

let tapjoyUser = ''

/** What was chosen for the advert of Pangle that has been loaded, and the claim that it carries. */
let loaded = { isWatched: false, isShown: false, claim: '' }

/** Panels in the page stand for the adverts and missions of a phone. */
export const adverts: Adverts = {
  admob: {
    start: async () => {},
    async loadRewarded() {
      const answer = await (await panels()).chooseAd('AdMob')
      if (answer === 'silence') return new Promise(() => {})
      if (answer === 'noFill') throw new AdError('load', 'No fill.', 3)
      if (answer === 'error') throw new AdError('load', 'Internal error.', 0)
      return {
        source: { sourceName: 'A stand-in' },
        async show({ customData }, events) {
          if (answer === 'failsToShow') throw new AdError('show', 'The ad has already been shown.', 1)
          void play(answer === 'watched', customData, events)
        },
      }
    },
    async showBanner(unitId, { width, height }, place) {
      const box = document.createElement('div')
      box.textContent = `${unitId} · ${width} × ${height}`
      box.className = 'grid size-full place-items-center bg-grey-200 text-12 text-grey-700'
      place.append(box)
      return () => box.remove()
    },
  },
  pangle: {
    init: async () => true,
    async load(_placement, mediaExtra) {
      const answer = await (await panels()).chooseAd('Pangle')
      if (answer === 'silence') return new Promise(() => {})
      if (answer === 'error') throw new AdError('load', 'Internal error.')
      const [, claim = ''] = mediaExtra.split(',v2.')
      loaded = { isWatched: answer === 'watched', isShown: answer !== 'failsToShow', claim }
      return answer !== 'noFill'
    },
    async show(tell) {
      const { isWatched, isShown, claim } = loaded
      if (!isShown) return false
      tell('shown')
      void play(isWatched, claim, { onEarned: () => tell('earned'), onClosed: () => tell('closed') })
      return true
    },
  },
  tapjoy: {
    connect: async () => {},
    setUserId: async (userId) => void (tapjoyUser = userId),
    showPlacement: (_name, _entryPoint, _signal, onClosed) => showWall('tapjoy', tapjoyUser, onClosed),
  },
  pincrux: { startOfferwall: (_publicKey, userId) => showWall('pincrux', userId) },
}
