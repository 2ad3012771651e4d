const TAKES_FOCUS = ':is(a[href], button, input, select, textarea):not(:disabled), [tabindex="0"]'

/**
 * Pass this as the `ref` of a scrolling element, so that keyboard users can scroll it. The arrow keys need the focus
 * inside the element: if nothing in it is focusable, the element itself becomes so.
 */
export function scrollByKeys(scroller: HTMLElement | null | undefined) {
  if (!scroller) return
  // Inside the element, whose edge is often that of the screen.
  scroller.style.outlineOffset = '-2px'
  const update = () => {
    if (scroller.querySelector(TAKES_FOCUS)) scroller.removeAttribute('tabindex')
    else scroller.tabIndex = 0
  }
  update()
  const observer = new MutationObserver(update)
  observer.observe(scroller, { childList: true, subtree: true })
  return () => observer.disconnect()
}
