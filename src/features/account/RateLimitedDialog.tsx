import { Dialog } from '@base-ui/react/dialog'

import { logger } from '#/core/logger'
import { texts, useTexts, type Texts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'
import { showSimpleDialog } from '#/ui/dialogs'
import { DialogButton, DialogCard } from '#/ui/dialogs/DialogCard'

const wording = (t: Texts, channel: string): readonly [title: string, message: string] => {
  if (channel === 'signup') return [t.signUpRestricted, t.signUpRestrictedExplanation]
  if (channel === 'ad_watch') return [t.watchAds, t.adsLimited]
  if (channel === 'artist_request') return [t.artistRequest, t.artistRequestLimited]
  return [t.attendance, t.attendanceFailed]
}

async function writeToSupport(address: string): Promise<void> {
  const isOpen = await openUrlExternally(`mailto:${address}`).catch(() => false)
  if (isOpen) return
  logger.warning('No mail program opened')
  // Whoever writes their mail elsewhere needs to know where to.
  await showSimpleDialog({ title: texts().contactSupport, content: address })
}

/** Which action is limited for now; who cannot sign up may ask why. */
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
          <DialogButton className="text-accessible-primary" onClick={() => void writeToSupport(supportEmail)}>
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
