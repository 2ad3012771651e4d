import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics'
import { registerPlugin } from '@capacitor/core'

import type { AnalyticsService } from './analytics-service'

// Not imported from the package, whose script needs Firebase's web library.
const plugin = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics')

export const analytics: AnalyticsService = {
  logEvent: (name, params) => plugin.logEvent({ name, params }),
  setUserId: (userId) => plugin.setUserId({ userId }),
  setUserProperty: (key, value) => plugin.setUserProperty({ key, value }),
}
