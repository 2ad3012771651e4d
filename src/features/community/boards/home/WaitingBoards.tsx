import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { WaitingPosts } from '../../posts/WaitingPosts'

/** The outline of an artist's boards: their tabs, the ways to the readings, and posts. */
export const WaitingBoards = () => (
  <div className="flex h-full flex-col">
    <ShimmerOutline className="flex h-49 shrink-0 items-center gap-24 border-b border-grey-200 px-16">
      {['w-32', 'w-72', 'w-96'].map((width) => (
        <ShimmerLoading key={width} className={`h-18 rounded-4 ${width}`} />
      ))}
    </ShimmerOutline>
    <ShimmerOutline className="grid h-137 shrink-0 content-between px-16 py-16">
      {['w-96', 'w-140', 'w-120'].map((width) => (
        <ShimmerLoading key={width} className={`h-20 rounded-4 ${width}`} />
      ))}
    </ShimmerOutline>
    <div className="min-h-0 grow">
      <WaitingPosts className="px-16" />
    </div>
  </div>
)
