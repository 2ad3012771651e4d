import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { show } from '#/navigation'

import { ItemMenu } from '../ItemMenu'
import { reportDialog } from '../report/report-dialog'
import { deletePost, reportPost } from './post-actions'

interface PostPopupMenuProps {
  readonly post: PostModel
  /** After the post was deleted or reported; the lists know by themselves. */
  readonly onGone?: () => void
}

/** Deletes a post of one's own and reports those of others. */
export function PostPopupMenu({ post, onGone }: PostPopupMenuProps) {
  const t = useTexts()
  const isOwn = post.userId === useUserId()
  const isThere = post.deletedAt === null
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
      removal={isOwn && isThere ? removal : null}
      onReport={!isOwn && isThere ? () => show(reportDialog({ onReport: report })) : null}
    />
  )
}
