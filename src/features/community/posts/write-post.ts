import { guardWithdrawnUser, isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { postWritePage, pushCommunityPage } from '#/navigation'

/** Opens the editor for who may write. */
export async function writePost(): Promise<void> {
  if (!isLoggedIn()) return showRequireLoginDialog()
  if (!(await guardWithdrawnUser())) pushCommunityPage(postWritePage())
}
