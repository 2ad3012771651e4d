/**
 * Returns an option for development and tests, such as "?device=android", from the URL or from localStorage. Null outside
 * the environment "local".
 */
export function devOption(name: string): string | null {
  if (import.meta.env.VITE_ENVIRONMENT !== 'local' || typeof window === 'undefined') return null
  return new URLSearchParams(location.search).get(name) ?? localStorage.getItem(name)
}
