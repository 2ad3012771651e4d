import { screenInfoMap, type PortalType } from '#/navigation'

/** What bars and round buttons are dressed in, for the style of whatever holds them. */
export function portalColors(portal: PortalType): Readonly<Record<`--${string}`, string>> {
  const { mainColor, isLight } = screenInfoMap[portal]
  return { '--portal': mainColor, '--on-portal': isLight ? 'var(--color-grey-900)' : 'white' }
}
