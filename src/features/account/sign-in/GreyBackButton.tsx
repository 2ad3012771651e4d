import { useTexts } from '#/l10n'
import { BackIcon } from '#/ui/icons'

/** The way back on the pages of the sign-up screen. */
export function GreyBackButton({ onClick }: { onClick: () => void }) {
  const t = useTexts()
  return (
    <button
      type="button"
      aria-label={t.back}
      onClick={() => onClick()}
      className="press tap-44 grid size-42 shrink-0 place-items-center rounded-full bg-grey-200 text-black shadow-[0_2px_5px_#0000002e]"
    >
      <BackIcon className="size-20" strokeWidth={2.4} />
    </button>
  )
}
