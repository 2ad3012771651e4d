/** Events by which the user takes over. */
const TAKING_OVER = ['touchstart', 'pointerdown', 'wheel', 'keydown']

/**
 * Restores a scroll position, and keeps scrolling to it while the content loads, until it is reached or the user scrolls.
 * After that it passes each new position to `save`. Returns a function that stops it.
 */
export function restoreScroll(scroller: Element, target: number, save: (offset: number) => void): () => void {
  let isRestoring = target > 0
  const stop = () => {
    isRestoring = false
  }
  const follow = () => {
    if (!isRestoring) return
    scroller.scrollTo({ top: target, behavior: 'instant' })
    if (scroller.scrollTop >= target - 1) stop()
  }
  const onScroll = () => {
    if (!isRestoring) save(scroller.scrollTop)
  }
  const observer = new ResizeObserver(follow)
  for (const part of scroller.children) observer.observe(part)
  follow()
  scroller.addEventListener('scroll', onScroll, { passive: true })
  for (const event of TAKING_OVER) scroller.addEventListener(event, stop, { passive: true })
  return () => {
    observer.disconnect()
    scroller.removeEventListener('scroll', onScroll)
    for (const event of TAKING_OVER) scroller.removeEventListener(event, stop)
  }
}
