export { asyncBookmarkedArtistsProvider, getArtistProvider, useBookmarkedArtists } from './bookmarks/bookmarked-artists'
export { ArtistSelectListView } from './list/ArtistSelectListView'
export { MyArtistsSection } from './MyArtistsSection'
export { voteItemRequestDialog } from './request'
