import { logger } from '#/core/logger'

// What the start of the application asks of the account. The code for it does not weigh on the first screen.

/** Whether this device may not use the application. */
export async function checkDeviceBan(): Promise<boolean> {
  const { findDeviceBan } = await import('./device/device-checks')
  return findDeviceBan()
}

/** From now on the backend hears of the phone and its sessions; nobody waits for that. */
export function launchSessionReports(): void {
  import('./session-reports')
    .then(({ reportSessions }) => reportSessions())
    .catch((error: unknown) => logger.warning('The backend will not hear of this session', error))
}
