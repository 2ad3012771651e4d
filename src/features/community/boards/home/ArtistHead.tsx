import { ArtistReadings } from './ArtistReadings'

/** Whose posts follow, and the ways to the artist's readings. */
export const ArtistHead = ({ artistId, artistName }: { artistId: number; artistName: string }) => (
  <>
    <h2 className="pt-16 pb-4 typo-title18B">{artistName}</h2>
    <ArtistReadings artistId={artistId} />
  </>
)
