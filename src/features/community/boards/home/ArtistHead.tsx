import { ArtistReadings } from './ArtistReadings'

interface ArtistHeadProps {
  readonly artistId: number
  readonly artistName: string
  /**
   * Whether the page is still visible. The header cannot find that out itself: it is remounted when the boards arrive,
   * perhaps while a request is in flight.
   */
  readonly isStillSeen: () => boolean
}

/** Shown above the posts about the artist. */
export const ArtistHead = ({ artistId, artistName, isStillSeen }: ArtistHeadProps) => (
  <>
    <h2 className="pt-16 pb-4 typo-title18B">{artistName}</h2>
    <ArtistReadings artistId={artistId} isStillSeen={isStillSeen} />
  </>
)
