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
  readonly action?: NoticeAction
}

/** An image, a message and an optional button, centred. If there is little height, the image shrinks first. */
export const PictureNotice = ({ picture, title, message, action }: PictureNoticeProps) => (
  <div className="flex size-full flex-col items-center justify-center-safe overflow-y-auto px-16 py-24 text-center">
    <img src={picture} alt="" className="mb-24 h-150 min-h-72 w-200 object-contain" />
    {title && <h2 className="mb-8 text-18 font-bold">{title}</h2>}
    <p className="max-w-280 text-grey-700">{message}</p>
    {action && <QuorviActionButton {...action} className="mt-24 min-w-200" />}
  </div>
)
