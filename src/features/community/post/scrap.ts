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
  await query((db) => db.from('post_scraps').upsert(scrap, { ignoreDuplicates: true }))
  void queryClient.invalidateQueries({ queryKey: [COMMUNITY_LISTS, 'myScraps'] })
}

/** Lets go of a post that the person has kept. */
export async function unscrapPost(postId: string): Promise<void> {
  const scrap = { post_id: postId, user_id: currentUserId() }
  await query((db) => db.from('post_scraps').delete().match(scrap))
  removeFromLists<PostModel>(['myScraps'], (post) => post.postId === postId)
}

/** Posts whose mark has not been stored yet. */
const running = new Set<string>()

/** Keeps a post or lets go of it. The mark turns at once, and back again when that was not stored. */
export async function toggleScrap({ postId, isScraped }: PostModel): Promise<void> {
  if (running.has(postId)) return
  running.add(postId)
  const shown = postProvider(postId)
  const mark = (isKept: boolean) => updateCached(shown, (post) => post && { ...post, isScraped: isKept })
  mark(!isScraped)
  try {
    await (isScraped ? unscrapPost(postId) : scrapPost(postId))
  } catch (error) {
    logger.error('The post was neither kept nor let go of', error)
    mark(isScraped === true)
    SnackbarUtil.showErrorSnackbar(texts().errorOccurred)
  } finally {
    running.delete(postId)
  }
}
