import { QuorviActionButton } from '../controls/ActionButton'

export interface NoticeAction {
  readonly label: string
  readonly onPressed: () => void
  readonly isLoading?: boolean
}

interface PictureNoticeProps {
  readonly picture: string
  readonly title?: string
  readonly message: string
  readonly action?: NoticeAction | undefined
}

/** A drawing, a sentence and one way on, in the middle of the place it is given. */
export const PictureNotice = ({ picture, title, message, action }: PictureNoticeProps) => (
  <div className="flex size-full flex-col items-center justify-center px-16 py-48 text-center">
    <img src={picture} alt="" className="mb-24 h-150 w-200" />
    {title && <h2 className="mb-8 text-18 font-bold">{title}</h2>}
    <p className="max-w-280 text-grey-700">{message}</p>
    {action && <QuorviActionButton {...action} className="mt-24 min-w-200" />}
  </div>
)
