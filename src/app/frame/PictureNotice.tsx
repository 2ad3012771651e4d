/*
 * Centres a picture, a text and an optional button in the space of a whole page, for example for
 * `FailedPage`.
 */
import { QuorviActionButton } from '#/ui/controls/ActionButton'

interface PictureNoticeProps {
  readonly picture: string
  /**
   * Without it there is no heading, and the text takes over the gap of 24 below the picture
   * instead of 8.
   */
  readonly title?: string
  readonly text: string
  readonly action?: { readonly label: string; readonly onPressed: () => void }
}

/** A drawing, what happened, and one way on. */
export const PictureNotice = ({ picture, title, text, action }: PictureNoticeProps) => (
  <div className="grid h-full place-content-center justify-items-center p-16 text-center">
    <img src={picture} alt="" className="h-150 w-200" />
    {title && <h1 className="mt-24 text-18 font-bold">{title}</h1>}
    <p className={`max-w-280 text-14 text-grey-700 ${title ? 'mt-8' : 'mt-24'}`}>{text}</p>
    {action && <QuorviActionButton {...action} className="mt-24 w-200 rounded-24" />}
  </div>
)
