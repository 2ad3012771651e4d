import { record, text, type RecordOf } from '#/core/record'

import { unsentText } from './content'

/** What somebody has written of a post that is not published yet. */
export const UnsentPost = record('UnsentPost', {
  /** Known to the backend if publishing was cut off: so it is published once. */
  postId: text,
  title: text,
  text: unsentText,
})
export type UnsentPost = RecordOf<typeof UnsentPost>
