import { screenInfoMap, type PortalType } from '#/navigation'

/** Dresses the screen like a portal: on the document, because what lies over the frame wears the same colours. */
export function wearColoursOf(portal: PortalType): void {
  const { mainColor, isLight } = screenInfoMap[portal]
  const { style } = document.documentElement
  style.setProperty('--portal', mainColor)
  style.setProperty('--on-portal', isLight ? 'var(--color-grey-900)' : 'white')
}
