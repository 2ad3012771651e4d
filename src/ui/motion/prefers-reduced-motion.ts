let known: boolean | undefined

/** Asking the browser for it styles the page anew, so it is asked once, and tells when that changes. */
function ask(): boolean {
  const query = matchMedia('(prefers-reduced-motion: reduce)')
  query.addEventListener('change', ({ matches }) => (known = matches))
  return query.matches
}

/** Whether the person has asked the phone for less motion. Styles follow that by themselves; scripts ask here. */
export const prefersReducedMotion = (): boolean => (known ??= ask())

/** How to scroll to what the person has not touched. */
export const scrollBehavior = (): ScrollBehavior => (prefersReducedMotion() ? 'instant' : 'smooth')
