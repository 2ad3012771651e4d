/*
 * Builds the settings page from titled groups for notifications, storage and app information. The
 * switches and version rows load their own data; the page itself just handles clearing the picture
 * cache, which shows a loading overlay and ends in a dialog whether it succeeds or fails.
 */
import { useMutation } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { texts, useTexts } from '#/l10n'
import { clearPictureCache } from '#/platform/device'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { showSimpleDialog } from '#/ui/dialogs'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'

import { EventSwitch, PushSwitch } from './NotificationSwitches'
import { PatchRow, VersionRow } from './VersionRow'

export function SettingPage() {
  const t = useTexts()
  const { mutate: clearCache, isPending } = useMutation({
    mutationFn: clearPictureCache,
    // The words are read when the clearing ends, so they are in the language of that moment.
    onSuccess: () => void showSimpleDialog({ content: texts().cacheDeleted }),
    onError: () => void showSimpleDialog({ type: 'error', content: texts().errorOccurred }),
  })
  return (
    <LoadingOverlay isVisible={isPending}>
      <div className="h-full overflow-y-auto px-16 pb-safe-24">
        <Group title={t.notifications}>
          <PushSwitch />
          <EventSwitch />
        </Group>
        <Group title={t.manageStorage}>
          <QuorviListItem title={t.deleteCache} onTap={() => clearCache()} />
        </Group>
        <Group title={t.appInfo}>
          <VersionRow />
          <PatchRow />
        </Group>
      </div>
    </LoadingOverlay>
  )
}

/**
 * A const is not hoisted like a function, but the page above uses it when it renders, after the
 * module has loaded.
 */
const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="mt-24">
    <h2 className="text-14 text-grey-700">{title}</h2>
    {children}
  </section>
)
