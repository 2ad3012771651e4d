import type { BoardModel } from '#/models/board'
import { postViewPage, pushCommunityPage } from '#/navigation'

import { setCurrentBoard } from '../community-state'

/** Opens a post as one of its board. */
export function openPost(postId: string, board: BoardModel | null): void {
  setCurrentBoard(board)
  pushCommunityPage(postViewPage({ postId, board }))
}
