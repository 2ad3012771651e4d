import { useTexts } from '#/l10n'

/** For screen readers, in dialogs that are otherwise closed only by a tap outside, a swipe or back navigation. */
export const HiddenCloseButton = ({ onPressed }: { onPressed: () => void }) => (
  <button type="button" tabIndex={-1} onClick={onPressed} className="sr-only">
    {useTexts().close}
  </button>
)
