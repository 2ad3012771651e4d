/*
 * Draws one notification of the inbox as a button. The localized title passes through splitTitle,
 * and an emoji found there takes the place of the type's icon while the remaining words form the
 * heading. The row keeps no state: colours, weight and the badge follow from isRead, and a tap
 * goes to the caller through onTap.
 */
import { getLocalizedText } from '#/l10n'
import type { UserNotification } from '#/models/notification'
import { BellIcon } from '#/ui/icons'

import { notificationTypes } from './notification-types'

/**
 * Without the g flag, test keeps no position between calls, so this shared constant gives the same
 * answer for each segment.
 */
const EMOJI = /[\u{1F1E0}-\u{1F1FF}\u{1F300}-\u{1F9FF}\u{2600}-\u{27BF}]/u
const segmenter = new Intl.Segmenter()

/** Separates the first emoji from the title. A segment contains a flag, a family or an emoji with a skin tone as a whole. */
export function splitTitle(title: string): { emoji?: string; words: string } {
  const first = [...segmenter.segment(title)].find(({ segment }) => EMOJI.test(segment))
  if (!first) return { words: title }
  const { segment: emoji, index } = first
  // Both index and length count UTF-16 units, so the slices remove exactly the segment. In "감사합니다
  // ☀️" the emoji starts at 6, and trim drops the space that remains at the end.
  return { emoji, words: (title.slice(0, index) + title.slice(index + emoji.length)).trim() }
}

interface NotificationRowProps {
  readonly notification: UserNotification
  readonly isRead: boolean
  readonly onTap: () => void
}

/** An emoji in the title replaces the icon. */
export function NotificationRow({ notification, isRead, onTap }: NotificationRowProps) {
  const { emoji, words } = splitTitle(getLocalizedText(notification.title))
  // A type without an entry in notificationTypes falls back to the bell.
  const Icon = notificationTypes[notification.type]?.icon ?? BellIcon
  return (
    <button
      type="button"
      onClick={onTap}
      className={`flex min-h-76 w-full items-center gap-16 border-b border-grey-200 px-16 py-12 text-left transition-colors duration-200 active:bg-grey-100 ${isRead ? '' : 'bg-primary/8'}`}
    >
      <span
        aria-hidden
        className={`relative grid size-40 shrink-0 place-items-center text-[calc(--spacing(28))] ${isRead ? 'text-grey-500' : 'text-accessible-primary'}`}
      >
        {emoji ?? <Icon className="size-24" />}
        <span
          className={`absolute top-0 right-0 size-8 rounded-full bg-badge transition-opacity duration-200 ${isRead ? 'opacity-0' : ''}`}
        />
      </span>
      <span className="min-w-0 grow wrap-anywhere">
        <span className={`block text-16/22 text-pretty ${isRead ? 'text-grey-700' : 'font-bold'}`}>{words}</span>
        <span className={`mt-2 block text-12/18 ${isRead ? 'text-grey-600' : 'text-grey-700'}`}>
          {getLocalizedText(notification.body)}
        </span>
      </span>
    </button>
  )
}
