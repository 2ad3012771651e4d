import { screenInfoMap, type PortalType } from '#/navigation'

/** Returns the CSS variables that bars and round buttons use, for the `style` of a parent element. */
export function portalColors(portal: PortalType): Readonly<Record<`--${string}`, string>> {
  const { mainColor, isLight } = screenInfoMap[portal]
  return { '--portal': mainColor, '--on-portal': isLight ? 'var(--color-grey-900)' : 'white' }
}
