import { isJsonObject, type JsonObject } from '#/core/json'
import { languageOf } from '#/l10n'
import type { RewardModel } from '#/models/reward'

/** Returns the non-empty texts under a key. Anything but a list counts as empty. */
const textsOf = (entry: JsonObject, name: string): readonly string[] => {
  const list = entry[name]
  return Array.isArray(list) ? list.filter((text) => typeof text === 'string' && text.trim() !== '') : []
}

/** No fallback to another language: an address would be useless in it. */
const inLanguage = (map: JsonObject | null, locale: string) =>
  map?.[locale.replace('_', '-')] ?? map?.[languageOf(locale)]

/** Where the reward can be seen. Undefined if no location is known. */
export function rewardLocation({ location }: RewardModel, locale: string) {
  const entry = inLanguage(location, locale)
  if (!isJsonObject(entry)) return undefined
  const place = {
    maps: textsOf(entry, 'map'),
    addresses: textsOf(entry, 'address'),
    images: textsOf(entry, 'images'),
    lines: textsOf(entry, 'desc'),
  }
  return Object.values(place).some((list) => list.length > 0) ? place : undefined
}

/** The required sizes of the images for a reward. */
export function rewardSizeGuides({ sizeGuide }: RewardModel, locale: string) {
  const guides = inLanguage(sizeGuide, locale)
  if (!Array.isArray(guides)) return []
  return guides.filter(isJsonObject).map((guide) => {
    const [heading, ...lines] = textsOf(guide, 'desc')
    return { images: textsOf(guide, 'image'), heading, lines }
  })
}
