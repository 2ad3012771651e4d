/** The frame around the candidates: fills the height of the screen, but has a minimum for its content. */
export const CARD_FRAME = 'flex min-h-(--frame) grow flex-col overflow-hidden rounded-40 border-[1.5px] bg-white'

/**
 * A card that fills the screen is lower on short phones and has larger images on tall ones. Frame and bottom margin share
 * the free height until the margin has its full size.
 */
export const CARD =
  'flex flex-col pb-16 [--face:--spacing(80)] [--frame:--spacing(260)] data-[fills=true]:min-h-full data-[fills=true]:[--frame:--spacing(172)] data-[fills=true]:after:max-h-24 data-[fills=true]:after:grow data-[fills=true]:[@media(max-aspect-ratio:393/800)]:[--face:--spacing(88)]'

/** The part above the buttons, with the padding that its saved image needs. */
export const CARD_PICTURE = 'flex grow flex-col px-16 pt-8 pb-16'

/** Top padding by rank: how much lower the second and third column are. */
export const STEPS = ['', 'pt-33', 'pt-55']
