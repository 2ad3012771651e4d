const TAKES_FOCUS = ':is(a[href], button, input, select, textarea):not(:disabled), [tabindex="0"]'

/**
 * The ref of what scrolls: keys move it from what has the focus in it, or else from itself.
 * Where something in it can take the focus, it is no stop of its own.
 */
export function scrollByKeys(scroller: HTMLElement | null | undefined) {
  if (!scroller) return
  // Its edge is often that of the screen.
  scroller.style.outlineOffset = '-2px'
  const look = () => {
    if (scroller.querySelector(TAKES_FOCUS)) scroller.removeAttribute('tabindex')
    else scroller.tabIndex = 0
  }
  look()
  const observer = new MutationObserver(look)
  observer.observe(scroller, { childList: true, subtree: true })
  return () => observer.disconnect()
}
