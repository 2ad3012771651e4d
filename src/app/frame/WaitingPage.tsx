import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** The outline of a page that is on its way; it shows only when that takes a moment. */
export const WaitingPage = () => (
  <div aria-busy className="grid animate-appear [animation-delay:200ms] gap-16 p-16">
    <ShimmerLoading className="h-24 w-160 rounded-8" />
    <ShimmerLoading className="h-180 rounded-16" />
    <ShimmerLoading className="h-24 w-200 rounded-8" />
    <ShimmerLoading className="h-180 rounded-16" />
  </div>
)
