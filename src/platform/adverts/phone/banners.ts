import type { BannerSize } from '../adverts'
import { ownPlugin } from './own-plugin'

let lastId = 0

/** Whether no bar, dialog or other page covers the container. Checks two opposite corners. */
function isUncovered(container: HTMLElement, { left, right, top, bottom }: DOMRect): boolean {
  const corners = [document.elementFromPoint(left + 1, top + 1), document.elementFromPoint(right - 1, bottom - 1)]
  return corners.every((element) => container.contains(element))
}

/**
 * The banner is a native view above the web view. It follows the container when the page scrolls, and is hidden while
 * something covers the container.
 */
export async function showBanner(unitId: string, size: BannerSize, container: HTMLElement): Promise<() => void> {
  const id = ++lastId
  try {
    await ownPlugin.loadBanner({ id, unitId, ...size })
  } catch (error) {
    // A banner without an ad would go on requesting ads that nobody sees.
    void ownPlugin.removeBanner({ id })
    throw error
  }
  let lastPosition = ''
  const updatePosition = () => {
    const area = container.getBoundingClientRect()
    const next = { id, x: area.left, y: area.top, isVisible: isUncovered(container, area) }
    if (JSON.stringify(next) === lastPosition) return
    lastPosition = JSON.stringify(next)
    void ownPlugin.placeBanner(next)
  }
  updatePosition()
  document.addEventListener('scroll', updatePosition, { capture: true, passive: true })
  // Not every move is a scroll: dialogs open, and content above the banner loads.
  const timer = setInterval(updatePosition, 250)
  return () => {
    clearInterval(timer)
    document.removeEventListener('scroll', updatePosition, { capture: true })
    void ownPlugin.removeBanner({ id })
  }
}
