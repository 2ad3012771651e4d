import { create } from 'zustand'

import type { ArtistModel } from '#/models/artist'
import type { BoardModel } from '#/models/board'
import type { PostModel } from '#/models/post'

/** What the user looked at last in the community. Kept in memory only. */
interface CommunityState {
  readonly currentArtist: ArtistModel | null
  /** `null` means all boards of the artist. */
  readonly currentBoard: BoardModel | null
  readonly currentPost: PostModel | null
}

export const communityStateInfoProvider = create<CommunityState>(() => ({
  currentArtist: null,
  currentBoard: null,
  currentPost: null,
}))

const { setState: publish } = communityStateInfoProvider

export const setCurrentArtist = (currentArtist: ArtistModel | null) => publish({ currentArtist })
export const setCurrentBoard = (currentBoard: BoardModel | null) => publish({ currentBoard })
export const setCurrentPost = (currentPost: PostModel | null) => publish({ currentPost })
