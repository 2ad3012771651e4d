/*
 * Renders a centred button that calls `onPressed` when tapped; where that leads is up to the
 * caller.
 */
import { useTexts } from '#/l10n'

export const GoToBoards = ({ onPressed }: { onPressed: () => void }) => (
  <div className="mt-30 text-center">
    <button
      type="button"
      onClick={onPressed}
      className="press min-h-44 rounded-20 border border-primary bg-white px-24 typo-body14B text-accessible-primary"
    >
      {useTexts().goToBoard}
    </button>
  </div>
)
