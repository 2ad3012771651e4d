import 'pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css?common'

import { Environment } from '#/platform/environment'

import { accessibleOnWhite, configuredColor, contrastTextColorFor } from './color'

/** A colour of the configuration: "primary", "secondary", "sub", "point", "point_900". */
export const themeColor = (name: string): string => configuredColor(Environment.text(`theme.colors.${name}`))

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

/** One letter out of each slice of the typeface that nearly every screen needs. */
const COMMON_LETTERS = { ko: 'A간감각갈곳갤갖겪걱겟', other: 'A' }

/**
 * The typeface comes in slices, each fetched when a text needs it. The common ones come ahead: otherwise the first
 * screen is laid out twice, the first time in another typeface.
 */
export async function loadTypeface(language: string): Promise<void> {
  await document.fonts.load('1em "Pretendard Variable"', COMMON_LETTERS[language === 'ko' ? 'ko' : 'other'])
}

/** The slices with rare letters, which the first screen can do without. */
export const loadRareLetters = (): Promise<unknown> =>
  import('pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css?rare')
