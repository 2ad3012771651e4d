export {
  clearArtistSearchCache,
  filterArtistsByQuery,
  searchArtists,
  useArtistSearch,
  type ArtistSearch,
} from './artist-search'
export { searchBoards } from './board-search'
export { fetchBookmarkedArtists, type ArtistSearchScope } from './fetch-artists'
