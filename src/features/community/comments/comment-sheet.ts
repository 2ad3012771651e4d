import { requireMember } from '#/features/account'
import type { CommentModel } from '#/models/comment'
import type { PostModel } from '#/models/post'
import { overlay, show } from '#/navigation'

export interface CommentSheetProps {
  readonly post: PostModel
  /** The comment that the user is about to reply to. */
  readonly target: CommentModel | null
}

const commentSheet = overlay<CommentSheetProps>('CommentSheet', () =>
  import('./CommentSheet').then((module) => module.CommentSheet),
)

/** Signed-out users get the sign-in dialog instead. Resolves when the sheet or the dialog is closed. */
export async function openCommentSheet(post: PostModel, target: CommentModel | null = null): Promise<void> {
  if (await requireMember()) await show(commentSheet({ post, target }))
}
