import { queryOptions } from '@tanstack/react-query'

import { queryClient } from '#/backend/query-client'
import { isJsonObject, nonEmptyString } from '#/core/json'
import { logger } from '#/core/logger'
import { openLink } from '#/navigation'
import { hasPush, pushService } from '#/platform/push'
import { appSettingProvider, setPushNotifications } from '#/settings'

let registration: Promise<() => void> | undefined

/** Opens the link of each push that the user taps, also of the one that has started the app. */
export async function handlePushTaps(): Promise<void> {
  if (!hasPush()) return
  const service = await pushService()
  await service.onTap((data) => {
    const link = isJsonObject(data) && nonEmptyString(data.action_url)
    if (link) void openLink(link)
  })
}

/** Registers this phone for pushes in the background, if the user permits them. Later calls do nothing. */
export function launchPush(): void {
  if (registration || !hasPush()) return
  registration = Promise.all([import('./registration'), pushService()]).then(([{ startPush }, service]) =>
    startPush(service),
  )
  registration.catch((error: unknown) => logger.error('Starting push notifications failed', error))
}

const isPushEnabled = () => hasPush() && appSettingProvider.getState().pushNotifications

/** Whether pushes are enabled in the app's settings and permitted by the phone. */
export const pushEnabledProvider = queryOptions({
  queryKey: ['pushEnabledProvider'],
  queryFn: async () => isPushEnabled() && (await pushService()).isAllowed(false),
  // Used until the phone has responded, so that the switch does not flip each time it is shown.
  placeholderData: isPushEnabled,
})

/** Changes the setting. Resolves to false if the phone does not permit notifications. */
export async function setPushEnabled(on: boolean): Promise<boolean> {
  if (on && !(await (await pushService()).isAllowed(true))) return false
  setPushNotifications(on)
  queryClient.setQueryData(pushEnabledProvider.queryKey, on)
  void registration?.then((updateRegistration) => updateRegistration())
  return true
}
