import type { SnapdomOptions } from '@zumer/snapdom'

import { fetchPicture } from '#/platform/http'
import { platform } from '#/platform/runtime'
import noAvatar from '#/ui/art/no-avatar.svg'

const OPTIONS = {
  type: 'png',
  scale: 2,
  dpr: 1,
  embedFonts: true,
  backgroundColor: '#ffffff',
  // Some servers let pages show their pictures but not copy them; those are mostly people's portraits.
  fallbackURL: ({ src = '' }) => fetchPicture(src).catch(() => noAvatar),
} satisfies SnapdomOptions

/** An iPhone cannot enlarge shadows: with them it would draw everything small, and enlarge that. */
const SHADOWS = /-shadow$/

/**
 * A row that was moved sideways shows the same in the picture. The library moves everything in it as one box, in which a
 * row falls apart.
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

/** A part of the page as a PNG, twice as sharp, on white. What carries `data-capture="exclude"` is left out. */
export async function captureElement(element: HTMLElement): Promise<Blob> {
  const { snapdom } = await import('@zumer/snapdom')
  return snapdom.toBlob(element, {
    ...OPTIONS,
    plugins: [keepScrolledRows],
    excludeStyleProps: platform() === 'ios' ? SHADOWS : undefined,
  })
}
