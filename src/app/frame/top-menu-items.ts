import { lazyLoader } from '#/navigation/lazy-loader'

// Parts of the bar that only some pages show. The home page shows none of them, so they are not in the initial bundle.

export const candyInBar = lazyLoader(() =>
  import('#/features/wallet/CommonMyPoint').then((module) => module.CommonMyPoint),
)

export const areaSelector = lazyLoader(() =>
  import('#/ui/selectors/AreaSelector').then((module) => module.AreaSelector),
)

export const communityActions = lazyLoader(() =>
  import('#/features/community/bar/CommunityActions').then((module) => module.CommunityActions),
)
