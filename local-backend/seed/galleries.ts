/*
 * Builds galleries with articles and images, and gives two users bookmarks and one a saved
 * picture. Ids are computed from their parents, so the fixed ids at the end depend on the
 * arithmetic above them.
 */
import type { Database } from '../server/database'
import { artists } from './artists'
import { insertRows } from './rows'
import { inDays } from './times'
import { users } from './users'

/**
 * Celebrities keep the ids of the artists, so the ids 1, 3 and 9 used below exist among these ten.
 */
const celebs = artists
  .slice(0, 10)
  .map(({ id, name, image }) => ({ id, name_ko: name.ko, name_en: name.en, thumbnail: image }))

const titles = [
  ['겨울 화보 뒷이야기', 'Behind the winter shoot'],
  ['첫 콘서트의 기록', 'Notes from the first concert'],
  ['비 오는 날의 산책', 'A walk in the rain'],
] as const

const article = (id: number, gallery_id: number, title_ko: string, title_en: string) => ({
  id,
  gallery_id,
  title_ko,
  title_en,
  content: '카메라가 꺼진 뒤에 더 많이 웃었던 하루.',
  created_at: inDays(-id),
})

export async function seedGalleries(database: Database): Promise<void> {
  const galleries = [9, 1].flatMap((celeb_id, at) =>
    titles.map(([title_ko, title_en], number) => {
      // Celebrity 9 gets galleries 1 to 3 and celebrity 1 gets 4 to 6.
      const id = at * titles.length + number + 1
      return { id, celeb_id, title_ko, title_en, cover: `banner/${id + 20}.svg` }
    }),
  )
  // The first article of a gallery shares its id. The further ones start at 100, clear of those,
  // and the age in days equals the id, so they are older.
  const articles = [
    ...galleries.map(({ id, title_ko, title_en }) => article(id, id, title_ko, title_en)),
    // The first gallery has several pages.
    ...Array.from({ length: 24 }, (_, at) => article(100 + at, 1, `촬영 ${at + 2}일째`, `Day ${at + 2} of the shoot`)),
  ]
  // Article 1 has images 11, 12 and 13. Ids stay unique while an article has fewer than ten
  // images.
  const images = articles.flatMap(({ id, title_ko, title_en }) =>
    [1, 2, 3].map((number) => ({
      id: id * 10 + number,
      article_id: id,
      title_ko: `${title_ko} ${number}`,
      title_en: `${title_en} ${number}`,
      image: `artist/${id * 3 + number}.svg`,
    })),
  )
  await insertRows(database, 'celeb', celebs)
  await insertRows(
    database,
    'celeb_bookmark_user',
    [users.rich, users.admin].flatMap(({ id }) => [1, 3, 9].map((celeb_id) => ({ celeb_id, user_id: id }))),
  )
  await insertRows(database, 'gallery', galleries)
  await insertRows(database, 'article', articles)
  await insertRows(database, 'article_image', images)
  // Here `id` holds the user, not the row.
  await insertRows(database, 'article_image_user', [{ image_id: 11, id: users.rich.id }])
  await insertRows(database, 'library', [{ id: 1, user_id: users.rich.id, title: '겨울 사진' }])
  await insertRows(database, 'library_image', [{ library_id: 1, image_id: 11 }])
}
