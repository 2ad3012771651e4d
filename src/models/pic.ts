/*
 * Parses celebrities, galleries, articles, their images and saved albums from JSON and writes them
 * back. The records nest: an article holds its gallery, which holds its celebrity, while articles
 * and albums share one image record. A relation that the query did not select parses to null, so
 * null does not prove that there are no related rows.
 */
import { nestedRows } from '#/backend/parse-rows'
import { dateTime, int, json, list, nullable, record, text, type RecordOf } from '#/core/record'
import { CommentModel } from '#/models/comment'
import { UserProfilesModel } from '#/models/user-profiles'

export const CelebModel = record('CelebModel', {
  id: int,
  nameKo: text,
  nameEn: text,
  thumbnail: nullable(text),
  users: nullable(list(UserProfilesModel)),
})
export type CelebModel = RecordOf<typeof CelebModel>

export const GalleryModel = record('GalleryModel', {
  id: int,
  titleKo: text,
  titleEn: text,
  cover: nullable(text),
  celeb: nullable(CelebModel),
})
export type GalleryModel = RecordOf<typeof GalleryModel>

/**
 * Both titles are required. `nestedRows` drops an image without them, so one bad image does not
 * make its whole article fail.
 */
export const ArticleImageModel = record('ArticleImageModel', {
  id: int,
  titleKo: text,
  titleEn: text,
  image: nullable(text),
  /** Not empty if the user has saved the image. The columns of the rows differ and are not used. */
  articleImageUser: nullable(list(json)),
})
export type ArticleImageModel = RecordOf<typeof ArticleImageModel>

export const ArticleModel = record('ArticleModel', {
  id: int,
  titleKo: text,
  titleEn: text,
  content: text,
  gallery: nullable(GalleryModel),
  articleImage: nullable(nestedRows(ArticleImageModel)),
  createdAt: dateTime,
  commentCount: nullable(int),
  comment: nullable(CommentModel),
  mostLikedComment: nullable(CommentModel),
})
export type ArticleModel = RecordOf<typeof ArticleModel>

/** An album of images that a user has saved. */
export const LibraryModel = record('LibraryModel', {
  id: int,
  title: text,
  images: nullable(nestedRows(ArticleImageModel)),
})
export type LibraryModel = RecordOf<typeof LibraryModel>
