/*
 * Reads the current post from the community state and shows whether it is scrapped. A tap passes
 * this post to `toggleScrap`, or opens the sign-in dialog for signed-out users. Without a current
 * post nothing is rendered.
 */
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import { ScrapFillIcon } from '#/ui/icons'

import { communityStateInfoProvider } from '../community-state'
import { toggleScrap } from '../post/scrap'

/** The scrap button of the post that is on screen. */
export function TopRightPostView() {
  const t = useTexts()
  const post = communityStateInfoProvider((state) => state.currentPost)
  if (!post) return null
  const toggle = () => void (isLoggedIn() ? toggleScrap(post) : showRequireLoginDialog())
  return (
    <button
      type="button"
      aria-label={t.scrap}
      aria-pressed={post.isScraped === true}
      onClick={toggle}
      className="press -mr-16 grid size-44 place-items-center text-grey-400 aria-pressed:text-primary"
    >
      <ScrapFillIcon className="size-24" />
    </button>
  )
}
