/** The place of what a card shows of its candidates: as high as the phone leaves it, and never too low for them. */
export const CARD_FRAME = 'flex min-h-(--frame) grow flex-col overflow-hidden rounded-40 border-[1.5px] bg-white'

/**
 * A card that fills the screen is lower on short phones, and shows larger faces where there is room for them. Frame and
 * margin grow together, until the margin is as wide as it should be.
 */
export const CARD =
  'flex flex-col pb-16 [--face:--spacing(80)] [--frame:--spacing(260)] data-[fills=true]:min-h-full data-[fills=true]:[--frame:--spacing(172)] data-[fills=true]:after:max-h-24 data-[fills=true]:after:grow data-[fills=true]:[@media(max-aspect-ratio:393/800)]:[--face:--spacing(88)]'

/** What stands over the buttons, with the margins that it also has as a picture. */
export const CARD_PICTURE = 'flex grow flex-col px-16 pt-8 pb-16'

/** How much lower than the first the others of a podium stand. */
export const STEPS = ['', 'pt-33', 'pt-55']
