import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { show } from '#/navigation'

import { ItemMenu } from '../ItemMenu'
import { reportDialog } from '../report/report-dialog'
import { deletePost, reportPost } from './post-actions'

interface PostPopupMenuProps {
  readonly post: PostModel
  /** Runs after the post was deleted or reported. The lists are already updated then. */
  readonly onGone?: () => void
}

/** Authors can delete their post, other users can report it. */
export function PostPopupMenu({ post, onGone }: PostPopupMenuProps) {
  const t = useTexts()
  const isOwn = post.userId === useUserId()
  const exists = post.deletedAt === null
  const removal = {
    question: t.confirmDeletePost,
    failure: t.deletePostFailed,
    async run() {
      await deletePost(post.postId)
      onGone?.()
    },
  }
  const report = async (reason: string, blocksAuthor: boolean) => {
    await reportPost(post, reason, blocksAuthor)
    onGone?.()
  }
  return (
    <ItemMenu
      removal={isOwn && exists ? removal : null}
      onReport={!isOwn && exists ? () => show(reportDialog({ onReport: report })) : null}
    />
  )
}
