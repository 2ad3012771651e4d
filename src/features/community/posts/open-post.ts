import type { PostModel } from '#/models/post'
import { postViewPage, pushCommunityPage } from '#/navigation'

import { setCurrentBoard } from '../community-state'

/** Also makes its board the current one: the board tabs and the editor preselect that. */
export function openPost(post: PostModel): void {
  setCurrentBoard(post.board)
  pushCommunityPage(postViewPage({ postId: post.postId, known: post }))
}
