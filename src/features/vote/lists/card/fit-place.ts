/**
 * Use it as a `ref` on a card that fills the screen: a card that is too high gets its own scroll container. Rounds the
 * height to whole pixels, because a remaining fraction would keep the swipe from reaching the next card.
 */
export function fitPlace(card: HTMLElement | null) {
  const container = card?.parentElement
  if (!container) return
  const fit = () => {
    const excess = card.getBoundingClientRect().height - container.getBoundingClientRect().height
    container.style.overflowY = excess < 1 ? 'hidden' : 'auto'
    card.style.marginBottom = `${Math.ceil(excess) - excess}px`
  }
  const observer = new ResizeObserver(fit)
  observer.observe(card)
  observer.observe(container)
  return () => observer.disconnect()
}
