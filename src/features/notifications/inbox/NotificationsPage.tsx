/*
 * Puts the same inbox list into two frames, a drawer page and a full-screen overlay, which differ
 * in how they are left. Both carry the button that marks everything as read.
 */
import { useInfiniteQuery, useMutation } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { popDrawerPage, useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'

import { inboxProvider } from './inbox'
import { InboxList } from './InboxList'
import { markAllRead } from './read-marks'

function ReadAllButton() {
  const t = useTexts()
  // Reads the loaded pages through the inbox's query key. They only decide which of the user's own
  // entries get a local mark, so an empty list before the first page still marks everything.
  const { data } = useInfiniteQuery(inboxProvider(useUserId()))
  // Pending until the writes for both sources have settled, which blocks a second tap meanwhile.
  const { mutate, isPending } = useMutation({ mutationFn: markAllRead })
  return (
    <button
      type="button"
      disabled={isPending}
      onClick={() => mutate(data?.pages.flat() ?? [])}
      className="press min-h-48 max-w-[14ch] px-4 text-right text-14 font-semibold text-accessible-primary disabled:text-grey-600"
    >
      {t.readAll}
    </button>
  )
}

/** The inbox as a page of the drawer. */
export function NotificationsPage() {
  return (
    <div className="flex h-full flex-col">
      <div className="flex shrink-0 justify-end border-b border-grey-200 px-16">
        <ReadAllButton />
      </div>
      <div className="min-h-0 grow">
        <InboxList onLeave={popDrawerPage} />
      </div>
    </div>
  )
}

/** The inbox as a full-screen page, which the bell opens. */
export function NotificationsScreen() {
  const t = useTexts()
  const { close } = useOverlay()
  return (
    <Screen title={t.notificationBox} onBack={close} action={<ReadAllButton />}>
      <InboxList onLeave={close} />
    </Screen>
  )
}
