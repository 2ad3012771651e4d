import 'pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css?common'
import { Environment } from '#/platform/environment'
import { supportedLanguage, languages } from '#/settings/languages'

import { accessibleOnWhite, configuredColor, contrastTextColorFor } from './color'

type ThemeColor = 'primary' | 'secondary' | 'sub' | 'point' | 'point_900'

/** Returns a colour of the configuration as a CSS colour. */
export const themeColor = (name: ThemeColor): string => configuredColor(Environment.text(`theme.colors.${name}`))

/** Overrides the default colours of `theme.css` with the configured ones. */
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

const load = (characters: string) => document.fonts.load('1em "Pretendard Variable", "Pretendard Accents"', characters)

/** One character from each slice of the font that nearly every Korean screen needs. */
const COMMON_KOREAN = '간감각갈곳갤갖겪걱겟'

const loadAccents = () => import('./fonts/accents.css')

/**
 * The font is split into slices, which the browser downloads when a text needs them. This loads the common ones in
 * advance: otherwise the first screen is laid out twice, first in a fallback font.
 */
export const loadFont = (language: string): Promise<unknown> =>
  Promise.all([
    load(language === 'ko' ? `A${COMMON_KOREAN}` : 'A'),
    languages[supportedLanguage(language)].hasAccents && loadAccents().then(() => load('á')),
  ])

/** Declares the slices with rare characters. They are not needed for the first screen. */
export const loadRareGlyphs = (): Promise<unknown> =>
  Promise.all([loadAccents(), import('pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css?rare')])
