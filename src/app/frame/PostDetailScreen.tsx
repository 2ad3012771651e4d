/*
 * Shows a single post with a header of its own on top of the portal. The post is not on the
 * portal's page stack, so the menu gets the chrome of `postViewPage` directly instead of that of
 * the top page.
 */
import { useUserInfo } from '#/features/account'
import { PostViewPage } from '#/features/community/post/PostViewPage'
import { TopRightNotifications } from '#/features/notifications'
import { useTexts } from '#/l10n'
import { navigationInfoProvider, postViewPage, useOverlay } from '#/navigation'
import { IconButton } from '#/ui/controls/IconButton'
import { PortalMenuItem } from '#/ui/controls/PortalMenuItem'
import { BackIcon } from '#/ui/icons'

import { portalColors } from './portal-colors'
import { TopMenu } from './TopMenu'

/** A post that was opened by a notification or a link, as an overlay. */
export function PostDetailScreen({ postId }: { postId: string }) {
  const t = useTexts()
  // Both the back button and the page's `onLeave` end here, so leaving the post uncovers whatever
  // was below.
  const { close } = useOverlay()
  // Until the profile has loaded, the entries for admins are missing, as for other users.
  const { data: profile } = useUserInfo()
  // `hasWayBack` is false because the header already has a back button; a second one would appear
  // in the menu.
  return (
    // Always uses the colours of the community, but does not change those of the portal below.
    <div style={portalColors('community')} className="flex h-full flex-col">
      <header className="shrink-0 bg-(--portal) pt-safe-0 text-(--on-portal)">
        <div className="flex h-56 items-center pr-16">
          <IconButton icon={BackIcon} label={t.back} onPressed={close} />
          <nav className="flex min-w-0 grow items-center gap-8 overflow-x-auto py-6 no-scrollbar">
            <PortalMenuItem portalType="vote" />
            {profile?.isAdmin && <PortalMenuItem portalType="pic" />}
            {profile?.isAdmin && <PortalMenuItem portalType="novel" />}
          </nav>
          <TopRightNotifications />
        </div>
      </header>
      <TopMenu navigation={navigationInfoProvider()} chrome={postViewPage.chrome} isFirstPage hasWayBack={false} />
      <div className="min-h-0 grow">
        <PostViewPage postId={postId} onLeave={close} />
      </div>
    </div>
  )
}
