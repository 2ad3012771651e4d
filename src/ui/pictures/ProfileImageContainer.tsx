import noAvatar from '#/ui/art/no-avatar.svg'
import { PersonMark } from '#/ui/art/PersonMark'

import { points } from './points'
import { QuorviCachedNetworkImage } from './QuorviCachedNetworkImage'

interface AvatarSize {
  readonly width: number
  readonly height: number
  readonly borderRadius: number
}

interface ProfileImageProps extends AvatarSize {
  readonly avatarUrl: string | null | undefined
  /** Empty if the name is shown beside the image. */
  readonly alt?: string
  readonly border?: boolean
}

/** The avatar of a user or artist, or a placeholder. */
export function ProfileImageContainer({ avatarUrl, alt = '', border = false, ...size }: ProfileImageProps) {
  const url = avatarUrl?.trim() ?? ''
  const className = border ? 'outline-[1.5px] -outline-offset-[1.5px] outline-primary' : ''
  if (!url) return <NoAvatar {...size} className={className} />
  return (
    <QuorviCachedNetworkImage {...size} url={url} alt={alt} className={className} placeholder={<PersonPlaceholder />} />
  )
}

export const NoAvatar = ({ width, height, borderRadius, className = '' }: AvatarSize & { className?: string }) => (
  <img
    src={noAvatar}
    alt=""
    draggable={false}
    className={`block max-w-none shrink-0 object-cover ${className}`}
    style={{ width: points(width), height: points(height), borderRadius: points(borderRadius) }}
  />
)

/** The icon of the top bar's profile button for signed-out users. */
export const DefaultAvatar = () => (
  <span className="grid size-36 place-items-center rounded-16 bg-grey-200 text-grey-600">
    <PersonMark className="size-24" />
  </span>
)

/** Fills the box of an avatar that is loading or could not be loaded. */
export const PersonPlaceholder = () => (
  <span className="grid size-full place-items-center bg-grey-100 text-grey-400">
    <PersonMark className="size-[40%]" />
  </span>
)
