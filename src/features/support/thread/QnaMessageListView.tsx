import { Fragment } from 'react'

import { toDate, type DateTime } from '#/core/date-time'
import type { QnaMessage } from '#/models/support'

import { QnaMessageBubble } from './MessageBubble'

function dayOf(time: DateTime): string {
  const date = toDate(time)
  return `${date.getFullYear()}년 ${date.getMonth() + 1}월 ${date.getDate()}일`
}

interface QnaMessageListViewProps {
  readonly messages: readonly QnaMessage[]
  readonly userId: string | null
}

/** The talk hangs from the bottom, where the newest message stands; each day is named once. */
export const QnaMessageListView = ({ messages, userId }: QnaMessageListViewProps) => (
  <div className="flex h-full flex-col-reverse overflow-y-auto">
    <div className="flex flex-col gap-12 px-16 pt-8 pb-16">
      {messages.map((message, index) => {
        const day = dayOf(message.createdAt)
        const before = messages[index - 1]
        return (
          <Fragment key={message.id}>
            {(!before || dayOf(before.createdAt) !== day) && (
              <p className="self-center rounded-full bg-grey-100 px-12 py-4 text-12 text-grey-700">{day}</p>
            )}
            <QnaMessageBubble message={message} isMine={message.userId === userId} />
          </Fragment>
        )
      })}
    </div>
  </div>
)
