import { lazyLoader } from '#/navigation/lazy-loader'

// What some pages have in the bar over them. The home, where the application starts, shows none of it.

export const candyInBar = lazyLoader(() =>
  import('#/features/wallet/CommonMyPoint').then((module) => module.CommonMyPoint),
)

export const areaSelector = lazyLoader(() =>
  import('#/ui/selectors/AreaSelector').then((module) => module.AreaSelector),
)

export const communityActions = lazyLoader(() =>
  import('#/features/community/bar/CommunityActions').then((module) => module.CommunityActions),
)
