/**
 * Lets a person or a test play another phone or another weather, in the environment "local" alone: the page's address
 * says it ("?device=android"), else the browser's storage.
 */
export function devOption(name: string): string | null {
  if (import.meta.env.VITE_ENVIRONMENT !== 'local' || typeof window === 'undefined') return null
  return new URLSearchParams(location.search).get(name) ?? localStorage.getItem(name)
}
