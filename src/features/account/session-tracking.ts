import { onSessionChange, type Session } from '#/backend/session'

import { trackCountry } from './country'
import { updateLastSeen } from './device/devices'
import { startUserAnalytics } from './user-analytics'

/** Reports to the backend when this device was last in use, and the country at each session refresh. */
export function trackSessions(): void {
  startUserAnalytics()
  let before: Session | null | undefined
  onSessionChange((session) => {
    if (session && before === undefined) void updateLastSeen()
    if (!session && before) void updateLastSeen(before)
    if (session && before?.user.id === session.user.id) void trackCountry('token_refresh')
    before = session
  })
}
