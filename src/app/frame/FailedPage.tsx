import { useTexts } from '#/l10n'
import noConnection from '#/ui/art/empty-no-connection.svg'

import { PictureNotice } from './PictureNotice'

/** A page that could not be fetched or broke. */
export function FailedPage({ retry }: { retry: () => void }) {
  const t = useTexts()
  return (
    <PictureNotice
      picture={noConnection}
      title={t.errorOccurred}
      text={t.checkInternet}
      action={{ label: t.retry, onPressed: retry }}
    />
  )
}
