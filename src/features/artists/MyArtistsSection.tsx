/*
 * Previews the bookmarked artists inside one large button. A tap opens the artist page for a
 * signed-in user and the sign-up screen for anybody else. The button holds either a note or the
 * row of pictures, and a failed load adds a part with a retry below it.
 */
import { useUserId } from '#/backend/session'
import { artistName, useTexts } from '#/l10n'
import { myArtistPage, pushDrawerPage, show, signUpScreen } from '#/navigation'
import { ArrowRightIcon } from '#/ui/icons'
import { FailedPart } from '#/ui/lists/FailedView'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { useBookmarkedArtists } from './bookmarks/bookmarked-artists'

/**
 * Same size and radius as the pictures below (52 and 26), so the row keeps its height when they
 * replace the placeholders.
 */
const face = 'size-52 shrink-0 rounded-26'

export function MyArtistsSection() {
  const t = useTexts()
  const isSignedIn = useUserId() !== null
  const { data: artists, isPending, refetch } = useBookmarkedArtists()
  // `false` for a signed-in user while the artists are loading, missing or at least one, and the
  // row is rendered then. A length of 0 gives the text instead.
  const note = isSignedIn ? artists?.length === 0 && t.noBookmarkedArtists : t.pleaseSignIn
  return (
    <section className="mt-24">
      <button
        type="button"
        onClick={() => (isSignedIn ? pushDrawerPage(myArtistPage()) : void show(signUpScreen()))}
        className="press block w-full text-left"
      >
        <span className="mb-12 flex items-center justify-between">
          <span role="heading" aria-level={2} className="text-16 font-bold">
            {t.myArtists}
          </span>
          <ArrowRightIcon className="-mr-6 size-20" />
        </span>
        {note ? (
          <span className="grid min-h-52 place-items-center text-center text-grey-700">{note}</span>
        ) : (
          <span className="flex gap-12 overflow-hidden">
            {isPending && Array.from({ length: 5 }, (_, index) => <ShimmerLoading key={index} className={face} />)}
            {artists?.map(({ id, name, image }) => (
              <ProfileImageContainer
                key={id}
                avatarUrl={image}
                alt={artistName(name)}
                width={52}
                height={52}
                borderRadius={26}
              />
            ))}
          </span>
        )}
      </button>
      {!isPending && !artists && <FailedPart onRetry={() => void refetch()} />}
    </section>
  )
}
