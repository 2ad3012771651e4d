import { currentLocale } from '#/l10n'
import type { ArtistModel } from '#/models/artist'

const filled = (text: unknown): string => (typeof text === 'string' ? text.trim() : '')

/** Korean and English name, in the order for the reader's language: "서하린 (Seo Harin)". */
export function formatArtistDisplayName(name: ArtistModel['name']): string {
  const names = [filled(name.ko), filled(name.en)]
  if (currentLocale() !== 'ko') names.reverse()
  const [first, second] = names
  return first && second ? `${first} (${second})` : first || second || ''
}
