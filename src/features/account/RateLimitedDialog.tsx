import { Dialog } from '@base-ui/react/dialog'

import { logger } from '#/core/logger'
import { useTexts, type Texts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'

const wording = (t: Texts, channel: string): readonly [title: string, message: string] => {
  if (channel === 'signup') return [t.signUpRestricted, t.signUpRestrictedExplanation]
  if (channel === 'ad_watch') return [t.watchAds, t.adsLimited]
  if (channel === 'artist_request') return [t.artistRequest, t.artistRequestLimited]
  return [t.attendance, t.attendanceFailed]
}

async function writeToSupport(): Promise<void> {
  try {
    await openUrlExternally(`mailto:${Environment.supportEmail}`)
  } catch (error) {
    logger.warning('No mail program opened', error)
  }
}

const button =
  'press min-h-48 min-w-fit flex-1 rounded-12 px-12 py-8 text-16 font-bold text-accessible-primary active:bg-grey-100'

/** Which action is limited for now; who cannot sign up may ask why. */
export function RateLimitedDialog({ channel }: { channel: string }) {
  const t = useTexts()
  const { close } = useOverlay()
  const [title, message] = wording(t, channel)
  return (
    <ModalDialog className="flex w-[calc(100vw---spacing(80))] max-w-[520px] flex-col gap-12 rounded-12 bg-white px-20 pt-28 pb-20 text-center">
      <Dialog.Title className="text-18 font-bold">{title}</Dialog.Title>
      <Dialog.Description>{message}</Dialog.Description>
      <div className="mt-16 flex flex-wrap">
        {channel === 'signup' && (
          <button type="button" className={button} onClick={() => void writeToSupport()}>
            {t.contactSupport}
          </button>
        )}
        <button type="button" className={button} onClick={() => close()}>
          {t.confirm}
        </button>
      </div>
    </ModalDialog>
  )
}
