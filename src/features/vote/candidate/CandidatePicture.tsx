import type { VoteItemModel } from '#/models/vote'
import { PersonIcon } from '#/ui/icons'
import { buildImageRequest } from '#/ui/pictures/image-request'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { candidateImage } from './candidate'

/** The placeholder while the large image loads: the small one of the ranking is in the browser's cache already. */
const SmallPortrait = ({ url }: { url: string }) => (
  <QuorviCachedNetworkImage
    url={url}
    request={buildImageRequest(url, {
      width: 39,
      height: 39,
      maxQualityOverride: 55,
      maxResolutionMultiplierCap: 2,
    })}
    lazyLoadingStrategy="none"
    className="size-full"
  />
)

interface CandidatePictureProps {
  readonly voteItem: VoteItemModel
  readonly className: string
  /** The ranking has not shown this candidate, so there is no small image in the cache. */
  readonly isNew?: boolean
}

export function CandidatePicture({ voteItem, className, isNew }: CandidatePictureProps) {
  const url = candidateImage(voteItem)
  return (
    <span className={`grid shrink-0 place-items-center overflow-hidden rounded-full bg-grey-200 ${className}`}>
      {url ? (
        <QuorviCachedNetworkImage
          url={url}
          width={80}
          height={80}
          lazyLoadingStrategy="none"
          className="size-full!"
          placeholder={isNew ? undefined : <SmallPortrait url={url} />}
        />
      ) : (
        <PersonIcon aria-hidden className="size-1/2 text-grey-500" />
      )}
    </span>
  )
}
