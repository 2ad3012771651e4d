/*
 * Draws a round button coloured by the `--portal` variables of the nearest element that sets them.
 */
import { useTexts } from '#/l10n'
import { BackIcon } from '#/ui/icons'

/** The way back, in the colour of the portal. */
export function RoundBackButton({ onClick }: { onClick: () => void }) {
  const t = useTexts()
  // The wrapper keeps the click event from reaching the callback as an argument.
  return (
    <button
      type="button"
      aria-label={t.back}
      onClick={() => onClick()}
      className="grid size-48 place-items-center rounded-full bg-(--portal) text-(--on-portal) shadow-[0_2px_8px_color-mix(in_srgb,var(--portal)_25%,transparent)] press"
    >
      <BackIcon className="size-24" />
    </button>
  )
}
