import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { deleteFormDrafts, logout } from '#/features/account'
import { overlay } from '#/navigation'

import { changeAccount } from './change-account'

/** Deletes the account and its form drafts, then signs out. */
export async function withdrawAccount(): Promise<void> {
  const userId = currentUserId()
  await changeAccount(
    () => invokeFunction('delete-user', { body: { userId } }),
    (profile) => profile.id === userId && profile.deletedAt !== null,
  )
  if (userId !== null) await deleteFormDrafts(userId)
  if (currentUserId() === userId) await logout()
}

/** Resolves to true if the account was deleted. */
export const withdrawalSheet = overlay<Record<never, never>, boolean>('WithdrawalSheet', () =>
  import('./WithdrawalSheet').then((module) => module.WithdrawalSheet),
)
