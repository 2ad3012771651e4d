const TAKING_OVER = ['touchstart', 'pointerdown', 'wheel', 'keydown']

/**
 * Leads a page back to where it was left, following its parts while they fill, until the person moves it; `save` hears
 * of every other place. Ends when what it answers is called.
 */
export function restoreScroll(scroller: Element, place: number, save: (offset: number) => void): () => void {
  let isReturning = place > 0
  const stop = () => {
    isReturning = false
  }
  const follow = () => {
    if (!isReturning) return
    scroller.scrollTo({ top: place, behavior: 'instant' })
    if (scroller.scrollTop >= place - 1) stop()
  }
  const onScroll = () => {
    if (!isReturning) save(scroller.scrollTop)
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
