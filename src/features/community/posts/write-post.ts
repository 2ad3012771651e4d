import { requireMember } from '#/features/account'
import { postWritePage, pushCommunityPage } from '#/navigation'

/** Opens the editor for who may write. */
export async function writePost(): Promise<void> {
  if (await requireMember()) pushCommunityPage(postWritePage())
}
