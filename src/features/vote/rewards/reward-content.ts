import { isJsonObject, type JsonObject } from '#/core/json'
import { languageOf } from '#/l10n'
import type { RewardModel } from '#/models/reward'

/** What the backend's entry has under a name; anything but a list of texts counts as nothing, and so does an empty one. */
const textsOf = (entry: JsonObject, name: string): readonly string[] => {
  const list = entry[name]
  return Array.isArray(list) ? list.filter((text) => typeof text === 'string' && text.trim() !== '') : []
}

/** What is written for this language alone: an address in another one would not help. */
const inLanguage = (map: JsonObject | null, locale: string) =>
  map?.[locale.replace('_', '-')] ?? map?.[languageOf(locale)]

/** Where a reward is to be seen; undefined when nothing is known. */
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

/** How large pictures for a reward must be: each guide has pictures, a heading and lines. */
export function rewardSizeGuides({ sizeGuide }: RewardModel, locale: string) {
  const guides = inLanguage(sizeGuide, locale)
  if (!Array.isArray(guides)) return []
  return guides.filter(isJsonObject).map((guide) => {
    const [heading, ...lines] = textsOf(guide, 'desc')
    return { images: textsOf(guide, 'image'), heading, lines }
  })
}
