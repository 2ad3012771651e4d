import type { PostModel } from '#/models/post'
import { postViewPage, pushCommunityPage } from '#/navigation'

import { setCurrentBoard } from '../community-state'

/** Opens a post as one of its board. */
export function openPost(post: PostModel): void {
  setCurrentBoard(post.board)
  pushCommunityPage(postViewPage({ postId: post.postId, known: post }))
}
