import { ArtistReadings } from './ArtistReadings'

interface ArtistHeadProps {
  readonly artistId: number
  readonly artistName: string
  /** Of the whole page: its boards may come, and this place be drawn anew, while somebody waits. */
  readonly isStillSeen: () => boolean
}

/** Whose posts follow, and the ways to the artist's readings. */
export const ArtistHead = ({ artistId, artistName, isStillSeen }: ArtistHeadProps) => (
  <>
    <h2 className="pt-16 pb-4 typo-title18B">{artistName}</h2>
    <ArtistReadings artistId={artistId} isStillSeen={isStillSeen} />
  </>
)
