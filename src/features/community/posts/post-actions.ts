import { query } from '#/backend'
import { serverTimestamp } from '#/backend/server-clock'
import type { PostModel } from '#/models/post'

import { removeFromLists } from '../lists'
import { sendReport } from '../report/reports'

/** For whom a post is gone, no list leads there any more. */
export const removePostFromLists = (postId: string) => removeFromLists<PostModel>([], (post) => post.postId === postId)

/** Takes a post of one's own from everybody; its row stays for the notice that it is gone. */
export async function deletePost(postId: string): Promise<void> {
  const deletedAt = serverTimestamp()
  // Asking for the row tells when the backend has refused without a word.
  await query((db) =>
    db.from('posts').update({ deleted_at: deletedAt }).eq('post_id', postId).select('post_id').single(),
  )
  removePostFromLists(postId)
}

/** From then on the post is hidden from who has reported it. */
export async function reportPost({ postId, userId }: PostModel, reason: string, blocksAuthor: boolean): Promise<void> {
  await sendReport({ item: 'post', id: postId, authorId: userId, reason, blocksAuthor })
  removePostFromLists(postId)
}
