/*
 * Shows one artist's boards in the search results as a heading with a button for each board. A tap
 * stores the board and its artist in the community state and then opens the artist's board page,
 * which starts on the tab of that board.
 */
import { findMatchingArtistName, findMatchingLocalizedName } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { boardHomePage, pushCommunityPage } from '#/navigation'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { HighlightedText } from '#/ui/search/HighlightedText'

import { setCurrentArtist, setCurrentBoard } from '../../community-state'

function openBoard(board: BoardModel): void {
  // Has to happen before the page opens, because `BoardTabs` reads the current board only when it
  // mounts. Set later, the tab with all posts would be selected.
  setCurrentBoard(board)
  // If the board comes without its artist, the current artist stays as it is, and `BoardHomePage`
  // determines the right one from the id in the route.
  if (board.artist) setCurrentArtist(board.artist)
  pushCommunityPage(boardHomePage({ artistId: board.artistId }))
}

/** An artist with their boards. The names are shown in the language in which they match the search. */
export function ArtistBoards({ boards, query }: { boards: readonly BoardModel[]; query: string }) {
  // The caller must pass boards of a single artist, since the first one supplies the heading for
  // all. With an empty list the heading has no name.
  const artist = boards[0]?.artist
  return (
    <section className="mx-16 border-b border-grey-200 py-16">
      <h2 className="flex items-center gap-8 text-16 font-bold">
        <ProfileImageContainer avatarUrl={artist?.image} width={32} height={32} borderRadius={16} />
        <span className="line-clamp-2">
          {artist && <HighlightedText text={findMatchingArtistName(artist.name, query)} query={query} />}
        </span>
      </h2>
      <div className="mt-12 flex flex-wrap gap-8">
        {boards.map((board) => (
          <button
            key={board.boardId}
            type="button"
            onClick={() => openBoard(board)}
            className={`press min-h-44 rounded-22 bg-white px-16 text-12 font-bold inset-ring-1 inset-ring-grey-300 ${board.isOfficial ? 'text-accessible-primary' : ''}`}
          >
            <HighlightedText text={findMatchingLocalizedName(board.name, query)} query={query} />
          </button>
        ))}
      </div>
    </section>
  )
}
