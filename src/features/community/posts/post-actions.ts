import { query } from '#/backend'
import { serverTimestamp } from '#/backend/server-clock'
import type { PostModel } from '#/models/post'

import { removeFromLists } from '../lists'
import { sendReport } from '../report/reports'

export const removePostFromLists = (postId: string) => removeFromLists<PostModel>([], (post) => post.postId === postId)

/** A soft delete: a link to the post still shows that it was deleted. */
export async function deletePost(postId: string): Promise<void> {
  const deletedAt = serverTimestamp()
  // If row level security forbids the update, it changes no row and reports no error. `single` then rejects.
  await query((db) =>
    db.from('posts').update({ deleted_at: deletedAt }).eq('post_id', postId).select('post_id').single(),
  )
  removePostFromLists(postId)
}

/** The user does not see a post again that they have reported. */
export async function reportPost({ postId, userId }: PostModel, reason: string, blocksAuthor: boolean): Promise<void> {
  await sendReport({ item: 'post', id: postId, authorId: userId, reason, blocksAuthor })
  removePostFromLists(postId)
}
