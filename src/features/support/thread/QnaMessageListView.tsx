/*
 * Lists the messages of an inquiry in a scroll area that opens at its lower end. The outer column
 * is reversed, so the children, although first in the markup, appear below the messages, while the
 * inner column keeps the order of the array from top to bottom.
 */
import { Fragment, type ReactNode } from 'react'

import { toDate } from '#/core/date-time'
import { useUserInfo } from '#/features/account'
import { useLocale } from '#/l10n'
import { formatLongDate } from '#/l10n/local-format'
import type { QnaMessage } from '#/models/support'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'

import { QnaMessageBubble } from './MessageBubble'

/**
 * The day in the device's time zone. Before the first message there is none, so undefined is
 * compared with a day and the first message gets a date too.
 */
const dayOf = (message?: QnaMessage) => message && toDate(message.createdAt).toDateString()

interface QnaMessageListViewProps {
  readonly messages: readonly QnaMessage[]
  readonly userId: string | null
  /** Shown below the newest message. */
  readonly children: ReactNode
}

/** Starts at the bottom, with the newest message. The first message of each day has the date above it. */
export function QnaMessageListView({ messages, userId, children }: QnaMessageListViewProps) {
  const locale = useLocale()
  const { data: profile } = useUserInfo()
  return (
    <div ref={scrollByKeys} className="flex h-full flex-col-reverse overflow-y-auto">
      {children}
      <div className="flex flex-col gap-12 px-16 pt-8 pb-16">
        {messages.map((message, index) => {
          const isMine = message.userId === userId
          return (
            <Fragment key={message.id}>
              {dayOf(message) !== dayOf(messages[index - 1]) && (
                <p className="self-center rounded-full bg-grey-100 px-12 py-4 text-12 text-grey-700">
                  {formatLongDate(message.createdAt, locale)}
                </p>
              )}
              <QnaMessageBubble message={message} isMine={isMine} sender={isMine ? profile?.nickname : 'Quorvi'} />
            </Fragment>
          )
        })}
      </div>
    </div>
  )
}
