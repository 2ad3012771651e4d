import { useUnsentWords } from '#/features/account'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'
import { LoadingView } from '#/ui/loading/LoadingView'

import { INQUIRY, UnsentInquiry } from '../unsent'
import { InquiryForm } from './InquiryForm'

/** A new inquiry, which begins with what the person could not send last time. */
export function QnaThreadCreatePage() {
  const t = useTexts()
  const { close } = useOverlay()
  const unsent = useUnsentWords(INQUIRY, UnsentInquiry)
  if (unsent) return <InquiryForm key={unsent.key} unsent={unsent} />
  return (
    <Screen title={t.createInquiry} onBack={close}>
      <LoadingView />
    </Screen>
  )
}
