import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics'
import { registerPlugin } from '@capacitor/core'

import type { AnalyticsService } from './analytics-service'

// The package's own script wants Firebase's web library.
const plugin = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics')

export const analytics: AnalyticsService = {
  logEvent: (name, params) => plugin.logEvent({ name, params }),
  setUserId: (userId) => plugin.setUserId({ userId }),
  setUserProperty: (key, value) => plugin.setUserProperty({ key, value }),
}
