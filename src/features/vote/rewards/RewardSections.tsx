/*
 * Lays out the details of a reward as framed sections and leaves out each section that has nothing
 * to show. The content for the current locale is picked first, and small helpers then draw
 * pictures, addresses and lines. The helpers render nothing for an empty list, so a section can
 * pass on all its lists unchecked.
 */
import type { ReactNode } from 'react'

import { useLocale, useTexts } from '#/l10n'
import type { RewardModel } from '#/models/reward'
import { SectionLabel } from '#/ui/art/SectionLabel'
import { copyTextWithNotice } from '#/ui/copy'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { rewardLocation, rewardSizeGuides } from './reward-content'

/** The sections that have content: overview, location and size guide. */
export function RewardSections({ reward }: { reward: RewardModel }) {
  const t = useTexts()
  const locale = useLocale()
  // A missing list and blank entries both end up as no picture, which hides the section.
  const overview = reward.overviewImages?.filter((url) => url.trim()) ?? []
  // Undefined unless at least one of its lists has an entry. With only an address, the section
  // shows just that, without gaps for maps, images or lines.
  const location = rewardLocation(reward, locale)
  // The first text of a guide becomes its heading: "A", "B", "C" gives the heading "A" and the
  // lines "B" and "C". A guide without texts has no heading, and only its pictures appear.
  const guides = rewardSizeGuides(reward, locale)
  return (
    <div className="grid gap-48 px-16 pt-56 wrap-anywhere">
      {overview.length > 0 && (
        <RewardSection title={t.rewardOverview}>
          <Pictures urls={overview} />
        </RewardSection>
      )}
      {location && (
        <RewardSection title={t.rewardLocation}>
          <Pictures urls={location.maps} frame="border-3 border-primary" />
          {location.addresses.map((address) => (
            <Address key={address} address={address} />
          ))}
          <Pictures urls={location.images} />
          <Lines lines={location.lines} />
        </RewardSection>
      )}
      {guides.length > 0 && (
        <RewardSection title={t.rewardSizeGuide}>
          {guides.map(({ images, heading, lines }, index) => (
            <div key={index} className="grid gap-16">
              <Pictures urls={images} shape="aspect-video" />
              <div className="grid gap-4">
                {heading && <h4 className="text-center text-16 font-bold">{heading}</h4>}
                <Lines lines={lines} />
              </div>
            </div>
          ))}
        </RewardSection>
      )}
    </div>
  )
}

const RewardSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="relative grid gap-24 rounded-24 border-[1.5px] border-primary px-24 pt-40 pb-32">
    <SectionLabel>{title}</SectionLabel>
    {children}
  </section>
)

/**
 * The location section uses `frame` to put a border around its first map.
 */
interface PicturesProps {
  readonly urls: readonly string[]
  readonly shape?: string
  /** Tailwind classes for the first image only. */
  readonly frame?: string
}

/**
 * Returns false for an empty list, as an empty grid would still take up a gap in the section. The
 * urls are the keys, so they should differ within one list.
 */
const Pictures = ({ urls, shape = 'aspect-square', frame = '' }: PicturesProps) =>
  urls.length > 0 && (
    <div className="grid gap-12">
      {urls.map((url, index) => (
        <QuorviCachedNetworkImage
          key={url}
          url={url}
          className={`w-full rounded-24 ${shape} ${index === 0 ? frame : ''}`}
        />
      ))}
    </div>
  )

/**
 * `min-w-0` lets a long address wrap instead of pushing the copy button out of the row.
 */
function Address({ address }: { address: string }) {
  const t = useTexts()
  return (
    <div className="flex items-center gap-12">
      <p className="min-w-0 grow text-16 font-bold">{address}</p>
      <button
        type="button"
        onClick={() => void copyTextWithNotice(address)}
        className="press tap-44 shrink-0 text-14 font-bold text-primary"
      >
        {t.copy}
      </button>
    </div>
  )
}

/**
 * Keyed by index, because two lines may have the same text.
 */
const Lines = ({ lines }: { lines: readonly string[] }) =>
  lines.length > 0 && (
    <div className="grid gap-4 text-center text-16">
      {lines.map((line, index) => (
        <p key={index}>{line}</p>
      ))}
    </div>
  )
