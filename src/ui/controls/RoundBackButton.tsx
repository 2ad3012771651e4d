import { useTexts } from '#/l10n'

import { BackIcon } from '../icons'

const looks = {
  portal:
    'size-48 bg-(--portal) text-(--on-portal) shadow-[0_2px_8px_color-mix(in_srgb,var(--portal)_25%,transparent)] [&_svg]:size-24',
  grey: 'tap-44 size-42 bg-grey-200 text-black shadow-[0_2px_5px_#0000002e] [&_svg]:size-20 [&_svg]:stroke-[2.4]',
}

/** In milliseconds. Users who go back several pages tap more slowly. */
const DOUBLE_TAP = 500

let lastTap = -DOUBLE_TAP

/**
 * Ignores the second half of a double tap. `ignoreStrayTaps` lets it through, because most pages share one back button
 * and a second tap on the same control is no stray tap.
 */
function ignoreDoubleTap({ timeStamp }: { timeStamp: number }, run: () => void): void {
  if (timeStamp - lastTap < DOUBLE_TAP) return
  lastTap = timeStamp
  run()
}

/** Use the look `grey` where no portal sets `--portal` and `--on-portal`. */
export function RoundBackButton({ look = 'portal', onClick }: { look?: keyof typeof looks; onClick: () => void }) {
  const t = useTexts()
  return (
    <button
      type="button"
      aria-label={t.back}
      onClick={(tap) => ignoreDoubleTap(tap, onClick)}
      className={`press grid shrink-0 place-items-center rounded-full ${looks[look]}`}
    >
      <BackIcon />
    </button>
  )
}
