/*
 * Opens the editor for a new post if `requireMember` allows it.
 */
import { requireMember } from '#/features/account'
import { postWritePage, pushCommunityPage } from '#/navigation'

export async function writePost(): Promise<void> {
  if (await requireMember()) pushCommunityPage(postWritePage())
}
