/*
 * Tells the user that a reading has failed and offers ways to go on. The caller passes in the
 * error and the retry, and this component only decides which text and which buttons fit them.
 */
import { isNetworkError } from '#/backend'
import { useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { ErrorIcon } from '#/ui/icons'

import { startReading } from './input/start-reading'
import type { ReadingFailure } from './use-reading'

interface FailedReadingProps extends ReadingFailure {
  readonly artist: ArtistModel
}

/** Offers a retry, and a new reading once a retry has failed for another reason than the network. */
export function FailedReading({ artist, error, retry }: FailedReadingProps) {
  const t = useTexts()
  // A null error means that no retry has failed yet, so only the retry button shows. It also stays
  // alone after a network error, where the same request may succeed later. Any other error adds
  // the button that starts a new reading with the same artist.
  const hasRetryFailed = error !== null && !isNetworkError(error)
  return (
    <div role="status" className="grid justify-items-center gap-16 rounded-20 bg-white p-24 text-center shadow-card">
      <p className="grid justify-items-center gap-8">
        <ErrorIcon aria-hidden className="size-28 text-grey-600" />
        {error ? errorMessageOf(error) : t.errorOccurred}
      </p>
      <div className="flex flex-wrap justify-center gap-8">
        <QuorviActionButton variant="secondary" label={t.retry} onPressed={retry} className="min-w-120" />
        {hasRetryFailed && <QuorviActionButton label={t.viewNewGoonghap} onPressed={() => startReading(artist)} />}
      </div>
    </div>
  )
}
