import { queryOptions, useQuery } from '@tanstack/react-query'

import { query } from '#/backend'
import { ALWAYS_STALE, UNTIL_SIGN_OUT, queryClient } from '#/backend/query-client'
import { currentUserId, useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { UserProfilesModel } from '#/models/user-profiles'

const columns =
  'id,avatar_url,star_candy,nickname,email,star_candy_bonus,is_admin,is_super_admin,birth_date,gender,birth_time,deleted_at,user_agreement(id,terms,privacy)'

async function fetchProfile(userId: string): Promise<UserProfilesModel | null> {
  const ask = (signal: AbortSignal) =>
    query((db) => db.from('user_profiles').select(columns).eq('id', userId).abortSignal(signal).maybeSingle())
  // Whoever waits to vote with their candy can try again.
  const row = await withTimeout(8_000, ask, 'The profile did not answer')
  if (row) return UserProfilesModel.fromJson(row)
  logger.warning('The person who is signed in has no profile')
  return null
}

/** The profile of the person who is signed in, `null` when nobody is; everyone has an entry of their own. */
export const userInfoProvider = (userId = currentUserId()) =>
  queryOptions({
    queryKey: ['userInfoProvider', userId],
    queryFn: () => (userId === null ? null : fetchProfile(userId)),
    gcTime: UNTIL_SIGN_OUT,
    ...(userId === null && { initialData: null }),
  })

export const useUserInfo = () => useQuery(userInfoProvider(useUserId()))

/** Whether somebody is signed in. In a component `useUserId() !== null` follows every change. */
export const isLoggedIn = (): boolean => currentUserId() !== null

/** The profile as it is now on the server, else the one last seen; `undefined` when nobody knows it yet. */
export async function refreshUserInfo(): Promise<UserProfilesModel | null | undefined> {
  const provider = userInfoProvider()
  try {
    return await queryClient.fetchQuery({ ...provider, staleTime: ALWAYS_STALE })
  } catch (error) {
    logger.error('The profile could not be read', error)
    return queryClient.getQueryData(provider.queryKey)
  }
}

/** Administrators and those above them. Trials, and the votes as numbers, are for administrators alone. */
export const isOperator = (profile: UserProfilesModel | null | undefined): boolean =>
  profile?.isAdmin === true || profile?.isSuperAdmin === true
