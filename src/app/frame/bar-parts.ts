import { onDemand } from '#/navigation/on-demand'

// What some pages have in the bar over them. The home, where the application starts, shows none of it.

export const candyInBar = onDemand(() =>
  import('#/features/wallet/CommonMyPoint').then((module) => module.CommonMyPoint),
)

export const areaSelector = onDemand(() => import('#/ui/selectors/AreaSelector').then((module) => module.AreaSelector))

export const communityActions = onDemand(() =>
  import('#/features/community/bar/CommunityActions').then((module) => module.CommunityActions),
)
