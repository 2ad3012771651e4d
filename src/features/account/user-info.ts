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
  const request = (signal: AbortSignal) =>
    query((db) => db.from('user_profiles').select(columns).eq('id', userId).abortSignal(signal).maybeSingle())
  const row = await withTimeout(8_000, request, 'Fetching the profile timed out')
  if (row) return UserProfilesModel.fromJson(row)
  logger.warning('The signed-in user has no profile')
  return null
}

/** The signed-in user's profile, or null. Each user has an own cache entry. */
export const userInfoProvider = (userId = currentUserId()) =>
  queryOptions({
    queryKey: ['userInfoProvider', userId],
    queryFn: () => (userId === null ? null : fetchProfile(userId)),
    gcTime: UNTIL_SIGN_OUT,
    ...(userId === null && { initialData: null }),
  })

export const useUserInfo = () => useQuery(userInfoProvider(useUserId()))

/** For event handlers. In a component use `useUserId() !== null`, which re-renders on changes. */
export const isLoggedIn = (): boolean => currentUserId() !== null

/** Fetches the profile. Never rejects: falls back to the cached one, which may be undefined. */
export async function refreshUserInfo(): Promise<UserProfilesModel | null | undefined> {
  const provider = userInfoProvider()
  try {
    return await queryClient.fetchQuery({ ...provider, staleTime: ALWAYS_STALE })
  } catch (error) {
    logger.error('Refreshing the profile failed', error)
    return queryClient.getQueryData(provider.queryKey)
  }
}

/** Admins and super admins. Trial votes and exact vote counts are for admins alone: read `isAdmin` there. */
export const isOperator = (profile: UserProfilesModel | null | undefined): boolean =>
  profile?.isAdmin === true || profile?.isSuperAdmin === true
