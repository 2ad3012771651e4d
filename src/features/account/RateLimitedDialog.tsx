/*
 * Tells the user that an action is limited, with a title and a message chosen by the channel. For
 * a limited sign-up it also offers a mail to support, if an address is configured. Where no mail
 * app opens, a second dialog shows that address instead.
 */
import { Dialog } from '@base-ui/react/dialog'

import { logger } from '#/core/logger'
import { texts, useTexts, type Texts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'
import { showSimpleDialog } from '#/ui/dialogs'
import { DialogButton, DialogCard } from '#/ui/dialogs/DialogCard'

/**
 * Any channel not listed here gets the attendance texts, also the empty one that stands for a
 * limit without a reason.
 */
const wording = (t: Texts, channel: string): readonly [title: string, message: string] => {
  // `mapAntiAbuseError` has removed "_ip_quota", so the backend's "signup_ip_quota" reads "signup"
  // here.
  if (channel === 'signup') return [t.signUpRestricted, t.signUpRestrictedExplanation]
  if (channel === 'ad_watch') return [t.watchAds, t.adsLimited]
  if (channel === 'artist_request') return [t.artistRequest, t.artistRequestLimited]
  return [t.attendance, t.attendanceFailed]
}

async function openMailToSupport(address: string): Promise<void> {
  // A rejection counts like `false`: both lead on to the dialog with the address.
  const isOpen = await openUrlExternally(`mailto:${address}`).catch(() => false)
  if (isOpen) return
  logger.warning('Opening a mail app failed')
  // Shows the address, for users who read their mail on another device.
  await showSimpleDialog({ title: texts().contactSupport, content: address })
}

export function RateLimitedDialog({ channel }: { channel: string }) {
  const t = useTexts()
  const { close } = useOverlay()
  const [title, message] = wording(t, channel)
  const { supportEmail } = Environment
  return (
    <DialogCard className="flex flex-col gap-12">
      <Dialog.Title className="text-18 font-bold">{title}</Dialog.Title>
      <Dialog.Description>{message}</Dialog.Description>
      <div className="mt-16 flex flex-wrap">
        {channel === 'signup' && supportEmail && (
          <DialogButton className="text-accessible-primary" onClick={() => void openMailToSupport(supportEmail)}>
            {t.contactSupport}
          </DialogButton>
        )}
        <DialogButton className="text-accessible-primary" onClick={() => close()}>
          {t.confirm}
        </DialogButton>
      </div>
    </DialogCard>
  )
}
