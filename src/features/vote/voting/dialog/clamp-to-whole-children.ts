/** Use it as a `ref` on a scroll container: limits its height so that no child is cut off at the bottom. */
export function clampToWholeChildren(box: HTMLElement | null) {
  const form = box?.parentElement
  if (!form) return
  const fit = () => {
    box.style.maxHeight = ''
    // What the user has just expanded may be cut off, but must not disappear.
    if (box.querySelector('details[open]')) return
    box.scrollTop = 0
    const height = box.clientHeight
    if (box.scrollHeight <= height + 1) return
    const ends = Array.from(box.children as HTMLCollectionOf<HTMLElement>, (part) => part.offsetTop + part.offsetHeight)
    const end = ends.findLast((one) => one - box.offsetTop <= height)
    if (end) box.style.maxHeight = `${end - box.offsetTop}px`
    box.toggleAttribute('data-shows-one', end === ends[0])
  }
  const observer = new ResizeObserver(fit)
  for (const part of form.children) observer.observe(part)
  addEventListener('resize', fit)
  return () => {
    observer.disconnect()
    removeEventListener('resize', fit)
  }
}
