/*
 * Renders the user's community page: a heading with the identity used for posting, a switch for
 * anonymous posting, and entries that push the user's own lists. The switch writes the setting and
 * the page reads it back from `appSettingProvider`, so heading and switch follow the same stored
 * value. `OwnName`, which needs the profile, is mounted only while anonymous posting is off.
 */
import { useUserId } from '#/backend/session'
import { useUserInfo } from '#/features/account'
import { LogInButton } from '#/features/account/LogIn'
import { useTexts } from '#/l10n'
import { myCommentsPage, myPostsPage, myScrapsPage, pushCommunityPage } from '#/navigation'
import { appSettingProvider, setPostAnonymousMode } from '#/settings'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { QuorviSwitch } from '#/ui/controls/Switch'
import { FailedPart } from '#/ui/lists/FailedView'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { NoAvatar, ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

/**
 * Shared by the anonymous and the real picture, so the heading does not jump when the switch is
 * toggled. The radius is half the width, which makes a circle.
 */
const face = { width: 60, height: 60, borderRadius: 30 }

/** Shows under which name the user posts, and opens their posts, scraps and comments. */
export function CommunityMyPage() {
  const t = useTexts()
  const isAnonymous = appSettingProvider((setting) => setting.postAnonymousMode)
  return (
    <div className="h-full overflow-y-auto px-16 pb-24">
      <div className="flex min-h-108 items-center gap-16 py-24 typo-title18B">
        {isAnonymous ? (
          <>
            <NoAvatar {...face} />
            {t.anonymous}
          </>
        ) : (
          <OwnName />
        )}
      </div>
      <QuorviListItem
        title={t.anonymousPosting}
        trailing={<QuorviSwitch label={t.anonymousPosting} isOn={isAnonymous} onChanged={setPostAnonymousMode} />}
      />
      <QuorviListItem title={t.myPosts} onTap={() => pushCommunityPage(myPostsPage())} />
      <QuorviListItem title={t.myScraps} onTap={() => pushCommunityPage(myScrapsPage())} />
      <QuorviListItem title={t.myComments} onTap={() => pushCommunityPage(myCommentsPage())} />
    </div>
  )
}

function OwnName() {
  const { data: profile, isFetching, refetch } = useUserInfo()
  // The session may have ended while the page was open.
  if (useUserId() === null) return <LogInButton />
  // `undefined` means that nothing has been loaded: a running fetch shows the indicator, otherwise
  // a retry is offered. A profile of null counts as loaded and renders nothing below.
  if (profile === undefined) {
    return isFetching ? <SmallPulseLoadingIndicator /> : <FailedPart onRetry={() => void refetch()} />
  }
  return (
    profile && (
      <>
        <ProfileImageContainer avatarUrl={profile.avatarUrl} {...face} />
        <span className="min-w-0 wrap-anywhere">{profile.nickname}</span>
      </>
    )
  )
}
