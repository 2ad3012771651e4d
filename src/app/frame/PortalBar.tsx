/*
 * Draws the top bar of a portal: the avatar opens the drawer with the user's own pages, the
 * wordmark leads to the vote portal, and the notifications sit on the right.
 */
import { TopRightNotifications } from '#/features/notifications'
import { useTexts } from '#/l10n'
import { myPageDrawer, setPortal, show } from '#/navigation'
import wordmarkLight from '#/ui/art/logo-wordmark-light.svg'
import wordmark from '#/ui/art/logo-wordmark.svg'

import { Avatar } from './Avatar'

/** If it is not `shown`, it stays mounted with a height of 0. */
export function PortalBar({ shown, isLight }: { shown: boolean; isLight: boolean }) {
  // While collapsed, `inert` keeps the clipped buttons from being focused or tapped. The safe area
  // padding is on the outer header and remains, so the page does not slide under the status bar.
  const t = useTexts()
  return (
    <header className={`shrink-0 pt-safe-0 ${shown ? 'bg-(--portal)' : ''}`}>
      <div
        inert={!shown}
        className={`flex items-center justify-between overflow-hidden px-16 text-(--on-portal) writing:hidden ${shown ? 'h-56' : 'h-0'}`}
      >
        <button
          type="button"
          aria-label={t.pageTitleMypage}
          className="tap-44 grid size-40 place-items-center"
          onClick={() => void show(myPageDrawer())}
        >
          <Avatar />
        </button>
        <button type="button" aria-label={`Quorvi, ${t.navHome}`} className="h-44" onClick={() => setPortal('vote')}>
          <img src={isLight ? wordmark : wordmarkLight} alt="" className="h-26" />
        </button>
        <TopRightNotifications />
      </div>
    </header>
  )
}
