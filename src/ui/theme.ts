import { Environment } from '#/platform/environment'

import { accessibleOnWhite, configuredColor, contrastTextColorFor } from './color'

const configured = new Map<string, string>()

function read(name: string): string {
  const known = configured.get(name)
  if (known) return known
  const color = configuredColor(Environment.text(`theme.colors.${name}`))
  configured.set(name, color)
  return color
}

/** The product's colours as the configuration gives them, for code that draws; everything else uses CSS. */
export const AppColors = {
  get primary500() {
    return read('primary')
  },
  get secondary500() {
    return read('secondary')
  },
  get point500() {
    return read('point')
  },
  get sub500() {
    return read('sub')
  },
  get point900() {
    return read('point_900')
  },
}

/** Primary where it must stand out against white. */
export const accessiblePrimaryColor = () => accessibleOnWhite(AppColors.primary500)

/** Hands the configured colours to the style sheet. */
export function applyTheme(): void {
  const accessible = accessiblePrimaryColor()
  const colors = {
    primary: AppColors.primary500,
    secondary: AppColors.secondary500,
    sub: AppColors.sub500,
    point: AppColors.point500,
    'point-900': AppColors.point900,
    'accessible-primary': accessible,
    'on-accessible-primary': contrastTextColorFor(accessible),
    'on-primary': contrastTextColorFor(AppColors.primary500),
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
