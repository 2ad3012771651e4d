import { FilePlus, MessageCircleQuestionMark, type LucideIcon } from 'lucide-react'

import { VoteIcon } from '#/ui/icons'

interface NotificationType {
  readonly icon: LucideIcon
  /** The path of the link to the subject, without its id. */
  readonly path: string
  /** The key of the subject's id in `data`. */
  readonly idKey: string
}

const question: NotificationType = { icon: MessageCircleQuestionMark, path: 'qna', idKey: 'question_id' }

/** Other types have a bell as their icon, and no link. */
export const notificationTypes: Readonly<Record<string, NotificationType>> = {
  vote: { icon: VoteIcon, path: 'vote/detail', idKey: 'vote_id' },
  post: { icon: FilePlus, path: 'post', idKey: 'post_id' },
  qna: question,
  question_created: question,
  answer_created: question,
}
