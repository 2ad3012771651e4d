import { Environment } from '#/platform/environment'

import type { AnalyticsService } from './analytics-service'

let person: string | null = null
const properties: Record<string, string> = {}

/** The local backend shows what it was told at /fakes/analytics. Other browsers are not counted. */
export const analytics: AnalyticsService = {
  async logEvent(name, parameters) {
    if (import.meta.env.VITE_ENVIRONMENT !== 'local') return
    const response = await fetch(`${Environment.supabaseUrl}/fakes/analytics`, {
      method: 'POST',
      body: JSON.stringify({ name, parameters, userId: person, userProperties: properties }),
    })
    if (!response.ok) throw new Error(`The event was answered with ${response.status}`)
  },
  async setUserId(userId) {
    person = userId
  },
  async setUserProperty(key, value) {
    if (value === null) delete properties[key]
    else properties[key] = value
  },
}
