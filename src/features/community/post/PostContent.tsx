/*
 * Renders a post while it is loading, once it is loaded, and after its deletion. `PostHead` serves
 * both the loading and the loaded view, so the title, author and counts stay in place when the
 * fetched post replaces the row from the list. Without a title to show, a grey bar takes the place
 * of the head. Both views pass `onGone` on to the post's menu.
 */
import { formatDateTime, type DateTime } from '#/core/date-time'
import { BannerAdWidget } from '#/features/banner-ads'
import { formatCount, useTexts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'
import { RichText } from '#/ui/rich-text/RichText'

import { PostPopupMenu } from '../posts/PostPopupMenu'
import { LinkCard } from './embeds/LinkCard'
import { PostPicture } from './embeds/PostPicture'
import { VideoCard } from './embeds/VideoCard'
import type { OpenPost } from './post'
import { PostFiles } from './PostFiles'

/**
 * Maps the kind of an embed to its component. Each component takes `data` as plain JSON written by
 * the post's author, so it has to check the value itself before using it.
 */
const embeds = { image: PostPicture, link: LinkCard, youtube: VideoCard }

/** Such as "2026.12.21 21:48", in the phone's time zone. */
const formatMinute = (time: DateTime) =>
  formatDateTime({ ...time, isUtc: false })
    .slice(0, 16)
    .replaceAll('-', '.')
    .replace('T', ' ')

interface PostHeadProps {
  readonly post: PostModel
  /** Runs after the post was deleted or reported. */
  readonly onGone: () => void
}

/** Shows only what lists of posts contain too, so that it can be rendered before the post is fetched. */
function PostHead({ post, onGone }: PostHeadProps) {
  const t = useTexts()
  // Fields may be missing here: absent counts are shown as 0, and an absent date leaves its span
  // empty. `formatMinute` cuts a time such as "2026-12-21T21:48:05" after 16 characters, which
  // drops the seconds, and then replaces the separators.
  const { title, isAnonymous, userProfiles: author, viewCount, replyCount, createdAt } = post
  return (
    <>
      <h1 className="text-24/32 font-bold">{title}</h1>
      <p className="mt-8 typo-caption12B wrap-anywhere text-accessible-primary">
        {isAnonymous ? t.anonymous : author?.nickname}
      </p>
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
    </>
  )
}

/**
 * The intersection narrows `post` from a row of a list to a fetched `OpenPost`, because `content`
 * and `files` are read here. A post with empty content still shows its files.
 */
export const PostContent = ({ post, onGone }: PostHeadProps & { readonly post: OpenPost }) => (
  <article className="px-16 pt-20">
    <PostHead post={post} onGone={onGone} />
    <div className="min-h-100 py-16 text-16/26">
      {post.content && <RichText content={post.content} embeds={embeds} />}
      <PostFiles files={post.files} />
    </div>
    <BannerAdWidget placement="POSTVIEW_BOTTOM" className="mb-36" />
  </article>
)

/** Shown while the post is loading. `post` is its row in the list from which the user has opened it. */
export const PostSkeleton = ({ post, onGone }: Partial<PostHeadProps> & Pick<PostHeadProps, 'onGone'>) => (
  <article aria-busy className="px-16 pt-20">
    {post?.title ? <PostHead post={post} onGone={onGone} /> : <ShimmerLoading className="mb-54 h-32 w-2/3 rounded-8" />}
    <ShimmerOutline className="grid gap-10 py-20">
      {['w-full', 'w-11/12', 'w-full', 'w-1/2'].map((width, line) => (
        <ShimmerLoading key={line} className={`h-16 rounded-4 ${width}`} />
      ))}
    </ShimmerOutline>
  </article>
)

/**
 * Takes no post, so that nothing of the deleted one, not even its title, can appear.
 * `PostViewPage` still renders the comments below it.
 */
export function DeletedPost() {
  const t = useTexts()
  return (
    <div className="px-16 pt-20">
      <h1 className="text-24/32 font-bold text-grey-600">{t.deletedPost}</h1>
      <p className="mt-16 rounded-12 bg-grey-100 p-20 text-center text-grey-700">{t.postDeletedByAuthor}</p>
    </div>
  )
}
