import type { TopRightType } from '#/navigation'

import { TopRightCommunity } from './TopRightCommunity'
import { TopRightPost } from './TopRightPost'
import { TopRightPostView } from './TopRightPostView'

const actions = { board: TopRightPost, postView: TopRightPostView, community: TopRightCommunity }

type CommunityMenu = TopRightType & keyof typeof actions

/** The buttons at the right end of the top bar, on the pages of the community. */
export function CommunityActions({ menu }: { menu: CommunityMenu }) {
  const Actions = actions[menu]
  return <Actions />
}
