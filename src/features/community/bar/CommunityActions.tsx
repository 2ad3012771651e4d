import type { TopRightType } from '#/navigation'

import { TopRightCommunity } from './TopRightCommunity'
import { TopRightPost } from './TopRightPost'
import { TopRightPostView } from './TopRightPostView'

const actions = { board: TopRightPost, postView: TopRightPostView, community: TopRightCommunity }

type CommunityMenu = TopRightType & keyof typeof actions

/** What a page of the community offers at the right of the bar over it. */
export function CommunityActions({ menu }: { menu: CommunityMenu }) {
  const Actions = actions[menu]
  return <Actions />
}
