/*
 * Shows the artist with picture, name, birth date and gender, and below that the same kind of data
 * for the user if a birth date is passed. The input form passes only the artist, whereas the list
 * and the loading page spread a whole reading into the props. The user's name and avatar come from
 * the profile, which is looked up here.
 */
import type { DateTime } from '#/core/date-time'
import { useUserInfo } from '#/features/account'
import { artistName } from '#/l10n'
import { artistBirthDate, type ArtistModel } from '#/models/artist'
import { UnderlinedText } from '#/ui/controls/UnderlinedText'
import { PersonIcon } from '#/ui/icons'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { zodiacEmojiForSlot } from '../birth-slots'
import { dayOf } from '../readings'

interface GoonghapCardProps {
  readonly artist: ArtistModel
  /** The user's. Without it the card shows only the artist's data. */
  readonly birthDate?: DateTime
  /**
   * Null if the user did not know it; the card then shows no zodiac animal.
   */
  readonly birthTime?: string | null
  readonly gender?: string | null
}

/**
 * An artist whose gender has no entry here gets no emoji. For the user, a gender without an entry
 * falls back to 👩.
 */
const genderEmojis: Readonly<Record<string, string>> = { male: '🧑', female: '👩' }
/**
 * Null stays null, so that `joined` can leave it out. 1999-11-02 becomes "1999.11.02".
 */
const formatDay = (date: DateTime | null) => date && dayOf(date).replaceAll('-', '.')
/**
 * Skips null, undefined and '', so no separator is left dangling. A date without an emoji is shown
 * alone, without " · ".
 */
const joined = (...parts: readonly (string | null | undefined)[]) => parts.filter(Boolean).join(' · ')

/** The artist and the user whom a reading compares. */
export function GoonghapCard({ artist, birthDate, birthTime, gender }: GoonghapCardProps) {
  // Birth data comes from the props, not from here, because a reading keeps the data it was made
  // with even if the profile changes later.
  const { data: profile } = useUserInfo()
  // A URL of nothing but spaces becomes '' and so leads to the placeholder.
  const image = artist.image?.trim()
  return (
    <div className="flex items-stretch overflow-hidden rounded-20 bg-white shadow-card">
      <span className="relative min-h-144 w-144 shrink-0">
        {image ? (
          <QuorviCachedNetworkImage
            url={image}
            maxRetries={4}
            lazyLoadingStrategy="none"
            className="absolute! inset-0"
            placeholder={<ImagePlaceholder />}
          />
        ) : (
          <ImagePlaceholder />
        )}
        <span className="absolute -right-22 bottom-8">
          <ProfileImageContainer avatarUrl={profile?.avatarUrl} width={52} height={52} borderRadius={26} border />
        </span>
      </span>
      <span className="flex min-w-0 grow flex-col justify-center gap-4 py-12 pr-12 pl-36 text-12 text-grey-700 tabular-nums">
        <Name text={artistName(artist.name)} />
        <span>{joined(formatDay(artistBirthDate(artist)), genderEmojis[artist.gender ?? ''])}</span>
        {birthDate && (
          <>
            <Name text={profile?.nickname ?? ''} />
            <span>
              {joined(
                formatDay(birthDate),
                gender && (genderEmojis[gender] ?? '👩'),
                zodiacEmojiForSlot(birthTime ?? ''),
              )}
            </span>
          </>
        )}
      </span>
    </div>
  )
}

const Name = ({ text }: { text: string }) => (
  <UnderlinedText text={text} className="text-16 font-bold text-grey-900" underlineThickness={2} gap={2} maxLines={2} />
)

/**
 * Stands in both when the artist has no picture and while the picture loads. It fills its
 * positioned parent, so the card keeps its size.
 */
const ImagePlaceholder = () => (
  <span className="absolute inset-0 grid place-items-center bg-grey-200 text-grey-500">
    <PersonIcon aria-hidden className="size-48" />
  </span>
)
