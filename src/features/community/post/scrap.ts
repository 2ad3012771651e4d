/*
 * Saves or removes the current user's scrap of a post. A tap on the button goes through
 * `toggleScrap`, which changes the cached post first and then waits for the row in `post_scraps`
 * to be written or deleted. The two request functions also bring the cached `myScraps` list up to
 * date after success, so a failed request leaves that list alone.
 */
import { query, queryClient } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { COMMUNITY_LISTS, removeFromLists } from '../lists'
import { postProvider } from './post'

async function scrapPost(postId: string): Promise<void> {
  const scrap = { post_id: postId, user_id: currentUserId() }
  // A scrap that already exists is ignored instead of reported as an error, so repeating the
  // request does no harm.
  await query((db) => db.from('post_scraps').upsert(scrap, { ignoreDuplicates: true }))
  void queryClient.invalidateQueries({ queryKey: [COMMUNITY_LISTS, 'myScraps'] })
}

export async function unscrapPost(postId: string): Promise<void> {
  const scrap = { post_id: postId, user_id: currentUserId() }
  await query((db) => db.from('post_scraps').delete().match(scrap))
  // Runs after the delete has succeeded; a rejected query leaves the post in the list.
  removeFromLists<PostModel>(['myScraps'], (post) => post.postId === postId)
}

/** The ids of posts whose request is in flight. Another tap does nothing until then. */
const pending = new Set<string>()

/** Optimistic update: changes the button at once and rolls it back if the request fails. */
export async function toggleScrap({ postId, isScraped }: PostModel): Promise<void> {
  if (pending.has(postId)) return
  pending.add(postId)
  // Created once, before the request, so that the rollback reaches the same cache entry even if
  // the user changes meanwhile: the key contains the user id.
  const provider = postProvider(postId)
  const show = (isOn: boolean) => updateCached(provider, (post) => post && { ...post, isScraped: isOn })
  show(!isScraped)
  try {
    await (isScraped ? unscrapPost(postId) : scrapPost(postId))
  } catch (error) {
    logger.error('Changing the scrap of a post failed', error)
    // `isScraped` can be missing on a post, which counts as not scraped.
    show(isScraped === true)
    SnackbarUtil.showErrorSnackbar(texts().errorOccurred)
  } finally {
    pending.delete(postId)
  }
}
