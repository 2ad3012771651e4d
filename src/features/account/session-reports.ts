import { onSessionChange, type Session } from '#/backend/session'

import { trackCountry } from './address-hash'
import { updateLastSeen } from './devices'

/** Tells the backend that a session goes on: that the phone is in use again, and from which country. */
export function reportSessions(): void {
  let before: Session | null | undefined
  onSessionChange((session) => {
    if (session && before === undefined) void updateLastSeen()
    if (session && before?.user.id === session.user.id) void trackCountry('token_refresh')
    before = session
  })
}
