/**
 * As a `ref` on a card that has a screen to itself: too high for it, it scrolls there. What is left of a pixel would hold
 * the finger at the card's end for ever, and nobody would come to the next one.
 */
export function fitPlace(card: HTMLElement | null) {
  const place = card?.parentElement
  if (!place) return
  const fit = () => {
    const lack = card.getBoundingClientRect().height - place.getBoundingClientRect().height
    place.style.overflowY = lack < 1 ? 'hidden' : 'auto'
    card.style.marginBottom = `${Math.ceil(lack) - lack}px`
  }
  const observer = new ResizeObserver(fit)
  observer.observe(card)
  observer.observe(place)
  return () => observer.disconnect()
}
