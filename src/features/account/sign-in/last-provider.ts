import { queryOptions } from '@tanstack/react-query'

import { queryClient } from '#/backend/query-client'
import { secureStorage } from '#/platform/secure-storage'
import type { SignInProvider } from '#/platform/sign-in'

const key = 'last_provider'

/** The provider of the last sign-in on this device. It stays after a sign-out. */
export const lastProviderProvider = queryOptions({
  queryKey: ['lastProviderProvider'],
  queryFn: () => secureStorage.get(key),
})

export async function rememberProvider(provider: SignInProvider): Promise<void> {
  await secureStorage.set(key, provider)
  queryClient.setQueryData(lastProviderProvider.queryKey, provider)
}
