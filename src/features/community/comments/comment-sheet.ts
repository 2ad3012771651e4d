import { requireMember } from '#/features/account'
import type { CommentModel } from '#/models/comment'
import type { PostModel } from '#/models/post'
import { overlay, show } from '#/navigation'

export interface CommentSheetProps {
  readonly post: PostModel
  /** What the person is about to answer. */
  readonly target: CommentModel | null
}

const commentSheet = overlay<CommentSheetProps>('CommentSheet', () =>
  import('./CommentSheet').then((module) => module.CommentSheet),
)

/** Shows all comments of a post to who may write one, until they have seen enough. */
export async function openCommentSheet(post: PostModel, target: CommentModel | null = null): Promise<void> {
  if (await requireMember()) await show(commentSheet({ post, target }))
}
