import { int, json, nullable, record, text, withDefault, type RecordOf } from '#/core/record'

/** A slide of a carousel, shown for `duration` milliseconds. */
export const BannerModel = record('BannerModel', {
  id: int,
  title: json,
  thumbnail: text,
  image: json,
  duration: withDefault(int, 3000),
  link: nullable(text),
})
export type BannerModel = RecordOf<typeof BannerModel>
