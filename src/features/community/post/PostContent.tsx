import { formatDateTime, type DateTime } from '#/core/date-time'
import { BannerAdWidget } from '#/features/adverts'
import { formatCount, useTexts } from '#/l10n'
import { RichText } from '#/ui/rich-text/RichText'

import { PostPopupMenu } from '../posts/PostPopupMenu'
import { LinkCard } from './embeds/LinkCard'
import { PostPicture } from './embeds/PostPicture'
import { VideoCard } from './embeds/VideoCard'
import type { OpenPost } from './post'
import { PostFiles } from './PostFiles'

const embeds = { image: PostPicture, link: LinkCard, youtube: VideoCard }

/** "2026.12.21 21:48", as this phone's clock shows it. */
const formatMinute = (time: DateTime) =>
  formatDateTime({ ...time, isUtc: false })
    .slice(0, 16)
    .replaceAll('-', '.')
    .replace('T', ' ')

interface PostContentProps {
  readonly post: OpenPost
  /** After it was deleted or reported. */
  readonly onGone: () => void
}

/** What somebody has written: title, author, text, and the files with it. */
export function PostContent({ post, onGone }: PostContentProps) {
  const t = useTexts()
  const { title, isAnonymous, userProfiles: author, viewCount, replyCount, createdAt, content, files } = post
  return (
    <article className="px-16 pt-20">
      <h1 className="text-24/32 font-bold">{title}</h1>
      <p className="mt-8 typo-caption12B text-accessible-primary">{isAnonymous ? t.anonymous : author?.nickname}</p>
      <div className="flex items-center border-b border-grey-200 text-12 text-grey-600">
        <p className="flex min-w-0 grow flex-wrap gap-x-12">
          <span>{`${t.views}: ${formatCount(viewCount ?? 0)}`}</span>
          <span>{`${t.comments}: ${formatCount(replyCount ?? 0)}`}</span>
          <span>{createdAt && formatMinute(createdAt)}</span>
        </p>
        <span className="pt-12">
          <PostPopupMenu post={post} onGone={onGone} />
        </span>
      </div>
      <div className="min-h-100 py-16 text-16/26">
        {content && <RichText content={content} embeds={embeds} />}
        <PostFiles files={files} />
      </div>
      <BannerAdWidget placement="POSTVIEW_BOTTOM" className="mb-36" />
    </article>
  )
}

/** In its place after its author took it away. */
export function DeletedPost() {
  const t = useTexts()
  return (
    <div className="px-16 pt-20">
      <h1 className="text-24/32 font-bold text-grey-600">{t.deletedPost}</h1>
      <p className="mt-16 rounded-12 bg-grey-100 p-20 text-center text-grey-700">{t.postDeletedByAuthor}</p>
    </div>
  )
}
