import type { BannerSize } from '../adverts'
import { ownPlugin } from './own-plugin'

let lastId = 0

/** Whether no bar, dialog or other page lies over the place. */
function isUncovered(place: HTMLElement, { left, right, top, bottom }: DOMRect): boolean {
  const corners = [document.elementFromPoint(left + 1, top + 1), document.elementFromPoint(right - 1, bottom - 1)]
  return corners.every((element) => place.contains(element))
}

/** The banner is no part of the page but lies over it: it follows its place, and hides while that is covered. */
export async function showBanner(unitId: string, size: BannerSize, place: HTMLElement): Promise<() => void> {
  const id = ++lastId
  try {
    await ownPlugin.loadBanner({ id, unitId, ...size })
  } catch (error) {
    // An empty one would go on asking for adverts that nobody sees.
    void ownPlugin.removeBanner({ id })
    throw error
  }
  let last = ''
  const follow = () => {
    const area = place.getBoundingClientRect()
    const next = { id, x: area.left, y: area.top, isVisible: isUncovered(place, area) }
    if (JSON.stringify(next) === last) return
    last = JSON.stringify(next)
    void ownPlugin.placeBanner(next)
  }
  follow()
  document.addEventListener('scroll', follow, { capture: true, passive: true })
  const timer = setInterval(follow, 250)
  return () => {
    clearInterval(timer)
    document.removeEventListener('scroll', follow, { capture: true })
    void ownPlugin.removeBanner({ id })
  }
}
