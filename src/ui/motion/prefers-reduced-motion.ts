let cached: boolean | undefined

/** Reading a media query makes the browser recalculate styles, so the result is cached until it changes. */
function queryPreference(): boolean {
  const query = matchMedia('(prefers-reduced-motion: reduce)')
  query.addEventListener('change', ({ matches }) => (cached = matches))
  return query.matches
}

/** For animations by scripts. Style sheets use the media query. */
export const prefersReducedMotion = (): boolean => (cached ??= queryPreference())

/** For `scrollTo` and `scrollIntoView`. */
export const scrollBehavior = (): ScrollBehavior => (prefersReducedMotion() ? 'instant' : 'smooth')
