/*
 * Shows the rewards of a vote as a list of buttons, and grey blocks in their place until the
 * details are loaded. The gift tile serves twice: for a reward without a thumbnail, and as the
 * placeholder of a thumbnail that is not there yet.
 */
import { Gift } from 'lucide-react'

import { getLocaleTextFromJson } from '#/l10n'
import type { RewardModel } from '#/models/reward'
import { UnderlinedText } from '#/ui/controls/UnderlinedText'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { showRewardDialog } from '../../rewards/reward-dialog'

/** The rewards for the winner. A tap opens the details. */
export const VoteRewards = ({ rewards }: { rewards: readonly RewardModel[] }) => (
  <ul className="grid w-full gap-8">
    {rewards.map((reward) => (
      <li key={reward.id}>
        <button
          type="button"
          onClick={() => void showRewardDialog(reward)}
          className="press tap-44 flex min-h-42 w-full items-center gap-8 rounded-24 border border-primary bg-white px-12 py-4 text-left"
        >
          {reward.thumbnail ? (
            <QuorviCachedNetworkImage
              url={reward.thumbnail}
              width={28}
              height={28}
              borderRadius={6}
              maxRetries={1}
              lazyLoadingStrategy="none"
              placeholder={<GiftTile />}
            />
          ) : (
            <GiftTile />
          )}
          <UnderlinedText
            text={getLocaleTextFromJson(reward.title)}
            className="typo-caption12R leading-normal wrap-anywhere text-black"
            underlineThickness={1}
            gap={1}
            maxLines={3}
          />
        </button>
      </li>
    ))}
  </ul>
)

/**
 * Has the gap, the corners and the minimum height of the real rows: three rewards reserve 3 × 42 +
 * 2 × 8 = 142. A long title can still make a real row higher. The index is enough as a key,
 * because the blocks are all alike and hold no state.
 */
export const VoteRewardsSkeleton = ({ count }: { count: number }) => (
  <div className="grid w-full gap-8">
    {Array.from({ length: count }, (_, index) => (
      <ShimmerLoading key={index} className="h-42 rounded-24" />
    ))}
  </div>
)

/**
 * Size 28 and corners of 6 match the thumbnail, so the title stays in place when the image
 * replaces the tile.
 */
const GiftTile = () => (
  <span className="grid size-28 shrink-0 place-items-center rounded-6 bg-grey-200 text-grey-500">
    <Gift aria-hidden className="size-12" />
  </span>
)
