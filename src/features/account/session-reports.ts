import { onSessionChange, type Session } from '#/backend/session'

import { trackCountry } from './country'
import { updateLastSeen } from './device/devices'
import { reportPerson } from './person-reports'

/** Tells the backend when this phone is in use, and from which country each renewed session comes. */
export function reportSessions(): void {
  reportPerson()
  let before: Session | null | undefined
  onSessionChange((session) => {
    if (session && before === undefined) void updateLastSeen()
    if (!session && before) void updateLastSeen(before)
    if (session && before?.user.id === session.user.id) void trackCountry('token_refresh')
    before = session
  })
}
