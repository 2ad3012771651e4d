/*
 * Draws one candidate's round picture with a rim, taking the rim from `medalRing` for the first
 * three indexes and plain grey for any other or no index.
 */
import { memo } from 'react'

import { PersonPlaceholder } from '#/ui/pictures/ProfileImageContainer'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { medalRing } from './medals'

interface PortraitProps {
  readonly image: string
  /** The index in the ranking. The first three have a medal ring. */
  readonly medal: number | undefined
}

export const Portrait = memo(({ image, medal }: PortraitProps) => (
  <span className={`grid size-45 shrink-0 place-items-center ${medalRing(medal) ?? 'rounded-full bg-grey-200/50'}`}>
    {image ? (
      <QuorviCachedNetworkImage
        url={image}
        width={39}
        height={39}
        borderRadius={19.5}
        maxQualityOverride={55}
        maxResolutionMultiplierCap={2}
        lazyLoadingStrategy="none"
        placeholder={placeholder}
      />
    ) : (
      placeholder
    )}
  </span>
))

/**
 * Stands in twice: for an empty `image`, and while the network image loads. Its size of 39 matches
 * the picture, which leaves a rim of 3 on each side of the 45 wide span.
 */
const placeholder = (
  <span className="block size-39 overflow-hidden rounded-full">
    <PersonPlaceholder />
  </span>
)
