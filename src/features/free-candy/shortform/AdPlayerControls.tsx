/*
 * Draws the row at the top right of an ad. `AdPlayer` passes the seconds only from 5 down to 1,
 * and the page shows the row without them until the ad has arrived.
 */
import { useTexts } from '#/l10n'
import { CancelIcon } from '#/ui/icons'

const DISC = 'grid size-36 place-content-center rounded-full bg-black/60 text-16 font-bold text-white tabular-nums'

interface AdPlayerControlsProps {
  /** The countdown is hidden if this is undefined. */
  readonly secondsLeft?: number
  /**
   * Any confirmation is up to the caller; this component only forwards the click.
   */
  readonly onClose: () => void
}

/** The countdown and the close button. */
export function AdPlayerControls({ secondsLeft, onClose }: AdPlayerControlsProps) {
  const t = useTexts()
  return (
    <div className="absolute top-0 right-12 flex gap-8 pt-safe-12">
      {secondsLeft !== undefined && (
        <span role="timer" className="grid size-48 place-items-center">
          <span className={DISC}>{secondsLeft}</span>
        </span>
      )}
      <button type="button" aria-label={t.close} onClick={onClose} className="press grid size-48 place-items-center">
        <span className={DISC}>
          <CancelIcon className="size-20" />
        </span>
      </button>
    </div>
  )
}
