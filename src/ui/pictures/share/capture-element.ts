import type { SnapdomOptions } from '@zumer/snapdom'

import { pause } from '#/core/pause'
import { fetchPicture } from '#/platform/http'
import { platform } from '#/platform/runtime'
import noAvatar from '#/ui/art/no-avatar.svg'

const OPTIONS = {
  type: 'png',
  scale: 2,
  dpr: 1,
  embedFonts: true,
  backgroundColor: '#ffffff',
  // For images of servers without CORS headers, most of which are avatars. Only phones can fetch them, by a native request.
  fallbackURL: ({ src = '' }) => fetchPicture(src).catch(() => noAvatar),
} satisfies SnapdomOptions

/** iPhones cannot scale shadows. If there are any, the whole capture is rendered in its normal size and then enlarged. */
const SHADOWS = /-shadow$/

/**
 * A plug-in that keeps scroll positions. The library itself wraps the children of a scrolled element in a box and moves
 * that, which breaks the layout of a row. This removes the box and moves each child.
 */
const keepScrolledRows = {
  name: 'keep-scrolled-rows',
  afterClone({ nodeMap }: { nodeMap?: unknown }) {
    for (const [copy, { scrollLeft, scrollTop }] of nodeMap as Map<HTMLElement, HTMLElement>) {
      if (!scrollLeft && !scrollTop) continue
      const parts = copy.firstElementChild!.children as HTMLCollectionOf<HTMLElement>
      for (const part of parts) part.style.translate = `${-scrollLeft}px ${-scrollTop}px`
      copy.replaceChildren(...parts)
    }
  },
}

const BEHIND_THE_PAGE =
  'position: fixed; top: 0; left: 0; z-index: -1; min-height: 0; margin: 0; opacity: 0; transform: none; animation: none; transition: none'

/** In milliseconds. An image that takes longer to load is missing in the capture. */
const IMAGE_TIMEOUT = 2_000

/**
 * Inserts an invisible copy of the element beside it, in a box like its parent's. There the styles `captured:…` apply and
 * cards are expanded, while the page on screen does not move.
 */
function insertCopy(element: HTMLElement): { readonly copy: HTMLElement; readonly remove: () => void } {
  const parent = element.parentElement!
  const box = parent.cloneNode() as HTMLElement
  const copy = element.cloneNode(true) as HTMLElement
  box.inert = true
  box.ariaHidden = 'true'
  box.style.cssText = `${BEHIND_THE_PAGE}; width: ${parent.offsetWidth}px; height: ${parent.offsetHeight}px`
  copy.dataset.captured = ''
  // The image is a document of its own, in which lines break by the rules of this language.
  copy.lang = document.documentElement.lang
  for (const image of copy.querySelectorAll('img')) image.loading = 'eager'
  for (const card of copy.querySelectorAll('details')) card.open = true
  const children = Array.from(parent.children as HTMLCollectionOf<HTMLElement>, (child) => {
    if (child === element) return copy
    const spacer = child.cloneNode() as HTMLElement
    spacer.style.height = `${child.offsetHeight}px`
    return spacer
  })
  box.append(...children)
  parent.append(box)
  const copies = copy.querySelectorAll('*')
  for (const [index, { scrollLeft, scrollTop }] of element.querySelectorAll('*').entries())
    if (scrollLeft || scrollTop) copies[index]!.scrollTo({ left: scrollLeft, top: scrollTop, behavior: 'instant' })
  return { copy, remove: () => box.remove() }
}

/** Skips to the end of all animations that have one. */
function finishAnimations(element: HTMLElement): void {
  for (const animation of element.getAnimations({ subtree: true }))
    if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish()
}

/** Renders a part of the page as a PNG at twice its size, on white. */
export async function captureElement(element: HTMLElement): Promise<Blob> {
  const { snapdom } = await import('@zumer/snapdom')
  const { copy, remove } = insertCopy(element)
  try {
    const images = [...copy.querySelectorAll('img')].map((image) => image.decode())
    await Promise.race([Promise.allSettled(images), pause(IMAGE_TIMEOUT)])
    finishAnimations(copy)
    return await snapdom.toBlob(copy, {
      ...OPTIONS,
      plugins: [keepScrolledRows],
      excludeStyleProps: platform() === 'ios' ? SHADOWS : undefined,
    })
  } finally {
    remove()
  }
}
