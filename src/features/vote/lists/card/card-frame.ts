/** The place of what a card shows of its candidates: as high as the phone leaves it, and never too low for them. */
export const CARD_FRAME = 'flex min-h-260 grow flex-col overflow-hidden rounded-40 border-[1.5px] bg-white'

/** A card that fills the screen shows larger faces where there is room for them. */
export const CARD =
  'flex flex-col pb-16 [--face:--spacing(80)] data-[fills=true]:min-h-full data-[fills=true]:[@media(max-aspect-ratio:393/800)]:[--face:--spacing(88)]'

/** What stands over the buttons, with the margins that it also has as a picture. */
export const CARD_PICTURE = 'flex grow flex-col px-16 pt-8 pb-16'

/** How much lower than the first the others of a podium stand. */
export const STEPS = ['', 'pt-33', 'pt-55']
