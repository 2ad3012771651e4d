/*
 * Takes the current artist from the community state and looks up the boards of that artist to
 * decide whether the pencil is shown. The search button does not depend on either and is always
 * there.
 */
import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import { postSearchPage, pushCommunityPage } from '#/navigation'
import { PencilIcon, SearchIcon } from '#/ui/icons'

import { boardsProvider } from '../boards/boards'
import { communityStateInfoProvider } from '../community-state'
import { writePost } from '../posts/write-post'

const button = 'press grid size-44 place-items-center [&_svg]:size-24'

/** Writes a post or searches for one, on the boards of an artist. Without a board no post can be written. */
export function TopRightPost() {
  const t = useTexts()
  const artist = communityStateInfoProvider((state) => state.currentArtist)
  // A hook cannot be skipped, so without an artist the query gets the id 0 and is disabled.
  const { data: boards } = useQuery({ ...boardsProvider(artist?.id ?? 0), enabled: artist !== null })
  // Only a list known to be empty hides the pencil. While the boards load, `boards?.length` is
  // undefined and the pencil shows.
  return (
    <div className="-mr-16 flex">
      {artist && boards?.length !== 0 && (
        <button
          type="button"
          aria-label={t.createPost}
          onClick={() => void writePost()}
          className={`${button} text-accessible-primary`}
        >
          <PencilIcon />
        </button>
      )}
      <button
        type="button"
        aria-label={t.search}
        onClick={() => pushCommunityPage(postSearchPage())}
        className={button}
      >
        <SearchIcon />
      </button>
    </div>
  )
}
