import { Environment } from '#/platform/environment'

import { accessibleOnWhite, configuredColor, contrastTextColorFor } from './color'

/** Hands the configured colours to the style sheet. */
export function applyTheme(): void {
  const configured = (name: string) => configuredColor(Environment.text(`theme.colors.${name}`))
  const primary = configured('primary')
  const accessible = accessibleOnWhite(primary)
  const colors = {
    primary,
    secondary: configured('secondary'),
    sub: configured('sub'),
    point: configured('point'),
    'point-900': configured('point_900'),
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
  await import('pretendard/dist/web/variable/pretendardvariable-dynamic-subset.css')
  await document.fonts.load('1em "Pretendard Variable"', COMMON_LETTERS[language === 'ko' ? 'ko' : 'other'])
}
