import 'pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css?common'
import { Environment } from '#/platform/environment'

import { accessibleOnWhite, configuredColor, contrastTextColorFor } from './color'

type ThemeColor = 'primary' | 'secondary' | 'sub' | 'point' | 'point_900'

/** Returns a colour of the configuration. */
export const themeColor = (name: ThemeColor): string => configuredColor(Environment.text(`theme.colors.${name}`))

/** Hands the configured colours to the style sheet. */
export function applyTheme(): void {
  const primary = themeColor('primary')
  const accessible = accessibleOnWhite(primary)
  const colors = {
    primary,
    secondary: themeColor('secondary'),
    sub: themeColor('sub'),
    point: themeColor('point'),
    'point-900': themeColor('point_900'),
    'accessible-primary': accessible,
    'on-accessible-primary': contrastTextColorFor(accessible),
    'on-primary': contrastTextColorFor(primary),
  }
  for (const [name, color] of Object.entries(colors)) {
    document.documentElement.style.setProperty(`--color-${name}`, color)
  }
}

const load = (letters: string) => document.fonts.load('1em "Pretendard Variable", "Pretendard Accents"', letters)

/** One letter out of each slice that nearly every Korean screen needs. */
const COMMON_KOREAN = '간감각갈곳갤갖겪걱겟'

const loadAccents = () => import('./fonts/accents.css')

/**
 * The typeface comes in slices, each fetched when a text needs it. The common ones come ahead: otherwise the first
 * screen is laid out twice, the first time in another typeface.
 */
export const loadFont = (language: string): Promise<unknown> =>
  Promise.all([
    load(language === 'ko' ? `A${COMMON_KOREAN}` : 'A'),
    ['es', 'vi'].includes(language) && loadAccents().then(() => load('á')),
  ])

/** The slices with rare letters, which the first screen can do without. */
export const loadRareGlyphs = (): Promise<unknown> =>
  Promise.all([loadAccents(), import('pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css?rare')])
