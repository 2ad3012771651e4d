/*
 * Reads real rows from a local test backend, parses them with the models, serialises them again
 * and compares the result with the row. This shows whether the models fit the columns and nested
 * relations that the queries return. `differences` walks through the serialised value, so a column
 * that a model does not declare is not reported.
 */
import { expect, it } from 'vitest'

import { parseDateTime } from '#/core/date-time'
import type { JsonObject } from '#/core/json'
import type { Field } from '#/core/record'
import { AppVersionModel } from '#/models/app-version'
import { ArtistGroupModel, ArtistModel } from '#/models/artist'
import { BannerModel } from '#/models/banner'
import { BoardModel } from '#/models/board'
import { CommentModel } from '#/models/comment'
import { CurrencyHistoryPageModel } from '#/models/currency-history'
import { FortuneModel } from '#/models/fortune'
import { GoonghapModel } from '#/models/goonghap'
import { UserNotification } from '#/models/notification'
import { ArticleModel, CelebModel, GalleryModel, LibraryModel } from '#/models/pic'
import { PrivacyModel } from '#/models/policy'
import { Popup } from '#/models/popup'
import { PostModel } from '#/models/post'
import { RewardModel } from '#/models/reward'
import { QnaMessage, QnaThread } from '#/models/support'
import { UserProfilesModel } from '#/models/user-profiles'
import { VoteAchieve, VoteItemModel, VoteModel, VotePickModel } from '#/models/vote'
import { WalletSummaryModel } from '#/models/wallet-summary'

import { clientOf, openTestWorld } from '../../local-backend/testing'

/**
 * The tests share this world and client. They only read, so their order does not matter.
 */
const world = await openTestWorld()
const client = await clientOf(world, 'rich@fans.test')

/**
 * Parts of selections that several cases share. The nested relations must be selected, because a
 * missing one parses to null and counts as equal, which would leave the nested record untested.
 */
const artist = 'artist(*,artist_group(*))'
const candidate = `*,${artist},artist_group(*)`
const post = '*,user_profiles(*),boards(*)'

// Each case gives the table, the selected columns and the model. Some models appear twice because
// two tables have rows of the same shape, such as `vote` and `pic_vote`.
it.each<[string, string, Field<unknown>]>([
  ['artist', '*,artist_group(*)', ArtistModel],
  ['artist_group', '*', ArtistGroupModel],
  ['vote', `*,vote_item(${candidate}),reward(*)`, VoteModel],
  ['pic_vote', '*', VoteModel],
  ['pic_vote_item', candidate, VoteItemModel],
  ['vote_achieve', '*,reward(*),vote(*)', VoteAchieve],
  ['vote_pick', `*,vote(*),vote_item(${candidate})`, VotePickModel],
  ['reward', '*', RewardModel],
  ['user_profiles', '*,user_agreement(*)', UserProfilesModel],
  ['boards', `*,${artist}`, BoardModel],
  ['posts', post, PostModel],
  ['comments', `*,user_profiles(*),post:posts(${post})`, CommentModel],
  ['goonghap_results', `*,${artist}`, GoonghapModel],
  ['fortune_telling', `*,${artist}`, FortuneModel],
  ['fortune_telling_i18n', `*,${artist}`, FortuneModel],
  ['celeb', '*', CelebModel],
  ['gallery', '*,celeb(*)', GalleryModel],
  ['article', '*,gallery(*,celeb(*)),article_image(*,article_image_user(*))', ArticleModel],
  ['library', '*,images:article_image(*)', LibraryModel],
  ['qna_threads', '*', QnaThread],
  ['qna_messages', '*,qna_attachments(*)', QnaMessage],
  ['user_notifications', '*', UserNotification],
  ['broadcast_notifications', '*', UserNotification],
  ['popup', '*', Popup],
  ['banner', 'id,title,thumbnail,image,duration,link', BannerModel],
  ['policy', '*', PrivacyModel],
  ['version', '*', AppVersionModel],
])('parses the rows of %s and serialises them unchanged', async (table, columns, model) => {
  const { data, error } = await client.from(table).select<string, JsonObject>(columns)
  expect(error).toBeNull()
  // Without rows the loop below would check nothing and the test would pass.
  expect(data).not.toHaveLength(0)
  // Comparing with an empty list makes a failure print the path and both values of each
  // difference.
  for (const row of data ?? []) expect(differences(model.toJson(model.fromJson(row)), row)).toEqual([])
})

it('parses the responses about candy and serialises them unchanged', async () => {
  const wallet = await client.rpc('get_wallet_summary')
  expect(differences(WalletSummaryModel.toJson(WalletSummaryModel.fromJson(wallet.data)), wallet.data)).toEqual([])
  const history = await client.rpc('get_currency_history', { p_currency: 'STAR_CANDY' })
  const page = CurrencyHistoryPageModel.fromJson(history.data)
  // An empty page would compare equal without testing a single item.
  expect(page.items).not.toHaveLength(0)
  expect(differences(CurrencyHistoryPageModel.toJson(page), history.data)).toEqual([])
})

/** The records' defaults for missing values. */
const defaults: JsonObject = { duration: 3000, is_read: false }

/** Lists the values that differ from the row. Times are equal in any format. */
function differences(serialised: unknown, row: unknown, path = ''): string[] {
  // Arrays take this branch too, with their indexes as keys, so a path can look like
  // `/vote_item/0/id`.
  if (typeof serialised === 'object' && serialised !== null && typeof row === 'object' && row !== null) {
    // The default replaces a missing or null value of the row. A banner without a duration is
    // serialised with 3000 and still counts as equal.
    return Object.entries(serialised).flatMap(([key, value]) =>
      differences(value, (row as JsonObject)[key] ?? defaults[key], `${path}/${key}`),
    )
  }
  // A missing column counts as null, because that is how a nullable field serialises it.
  const isSame = serialised === (row ?? null) || comparable(serialised) === comparable(row)
  return isSame ? [] : [`${path}: ${JSON.stringify(serialised)} for ${JSON.stringify(row)}`]
}

/**
 * Turns a time into microseconds, so that 09:00 at +09:00 equals 00:00 at Z on the same day.
 * `parseDateTime` throws for other values, which are then compared as they are.
 */
function comparable(value: unknown): unknown {
  try {
    return parseDateTime(value as string).micros
  } catch {
    return value
  }
}
