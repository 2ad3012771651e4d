/*
 * Chooses the actions at the right of the menu by the page's `menu` type.
 */
import { LazyComponent, topPage, type Navigation, type TopRightType } from '#/navigation'

import { areaSelector, communityActions } from './top-menu-items'

/** The actions of the top page. */
export function TopRight({ navigation, menu }: { navigation: Navigation; menu: TopRightType }) {
  const page = topPage(navigation).kind
  // The area can be chosen just on these two pages; elsewhere "common" shows nothing.
  const listsVotes = navigation.portalType === 'vote' && (page === 'VoteHomePage' || page === 'VoteListPage')
  if (menu === 'none') return null
  if (menu === 'common') return listsVotes && <LazyComponent component={areaSelector} args={{}} />
  // The key remounts the actions when the menu type changes.
  return <LazyComponent key={menu} component={communityActions} args={{ menu }} />
}
