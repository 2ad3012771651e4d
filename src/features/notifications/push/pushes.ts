import { queryOptions } from '@tanstack/react-query'

import { queryClient } from '#/backend/query-client'
import { isJsonObject, nonEmptyString } from '#/core/json'
import { logger } from '#/core/logger'
import { openLink } from '#/navigation'
import { hasPush, pushService } from '#/platform/push'
import { appSettingProvider, setPushNotifications } from '#/settings'

let registration: Promise<() => void> | undefined

/** From now on a tap on a push leads to its page; also the one that has started the application. */
export async function handlePushTaps(): Promise<void> {
  if (!hasPush()) return
  const service = await pushService()
  await service.onTap((data) => {
    const link = isJsonObject(data) && nonEmptyString(data.action_url)
    if (link) void openLink(link)
  })
}

/** From now on pushes arrive, for whoever lets them. */
export function launchPush(): void {
  if (registration || !hasPush()) return
  registration = Promise.all([import('./registration'), pushService()]).then(([{ startPush }, service]) =>
    startPush(service),
  )
  registration.catch((error: unknown) => logger.error('No pushes arrive', error))
}

const wantsPushes = () => hasPush() && appSettingProvider.getState().pushNotifications

/** Whether this phone gets pushes: the person wants them, and the phone lets them through. */
export const pushEnabledProvider = queryOptions({
  queryKey: ['pushEnabledProvider'],
  queryFn: async () => wantsPushes() && (await pushService()).isAllowed(false),
  // Until the phone has answered, so that the switch does not turn by itself whenever it is seen.
  placeholderData: wantsPushes,
})

/** Lets pushes reach this phone, or keeps them away for good. False when the phone does not let them through. */
export async function setPushEnabled(on: boolean): Promise<boolean> {
  if (on && !(await (await pushService()).isAllowed(true))) return false
  setPushNotifications(on)
  queryClient.setQueryData(pushEnabledProvider.queryKey, on)
  void registration?.then((tieAnew) => tieAnew())
  return true
}
