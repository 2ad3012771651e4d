/*
 * Shows a reward on the full screen: its picture with the title over the lower edge, then the
 * sections with its details. Everything scrolls together in one container, which also gets the ref
 * for scrolling by keys.
 */
import { getLocalizedText, useLocale } from '#/l10n'
import type { RewardModel } from '#/models/reward'
import { VoteCommonTitle } from '#/ui/controls/VoteCommonTitle'
import { FullScreenDialog } from '#/ui/dialogs/FullScreenDialog'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { buildImageRequest } from '#/ui/pictures/image-request'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { RewardSections } from './RewardSections'

/**
 * The picture is opaque down to 70% of its height and then fades out, so that the title stands on
 * a calmer background.
 */
const FADE = '[mask-image:linear-gradient(black_70%,transparent)]'

export function RewardDialog({ reward }: { reward: RewardModel }) {
  // Serves both as the visible heading and as the label of the dialog.
  const title = getLocalizedText(reward.title, useLocale())
  return (
    <FullScreenDialog label={title}>
      <div ref={scrollByKeys} className="h-full overflow-y-auto pb-48">
        <div className="relative aspect-square max-h-[80dvh] w-full">
          <QuorviCachedNetworkImage
            url={reward.thumbnail ?? ''}
            request={buildImageRequest(reward.thumbnail ?? '', { width: 432, height: 393 })}
            className={`size-full ${FADE}`}
          />
          <div className="absolute inset-x-30 bottom-0">
            <VoteCommonTitle title={title} />
          </div>
        </div>
        <RewardSections reward={reward} />
      </div>
    </FullScreenDialog>
  )
}
