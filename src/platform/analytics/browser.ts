/*
 * Keeps the current user and the user properties in memory and attaches them to each event as it
 * is sent. An event therefore carries the values of that moment, and later changes do not affect
 * it.
 */
import { Environment } from '#/platform/environment'

import type { AnalyticsService } from './analytics-service'

let currentUserId: string | null = null
const properties: Record<string, string> = {}

/** Sends the events to the local backend, which lists them at /fakes/analytics. Other environments ignore browsers. */
export const analytics: AnalyticsService = {
  async logEvent(name, parameters) {
    if (import.meta.env.VITE_ENVIRONMENT !== 'local') return
    const response = await fetch(`${Environment.supabaseUrl}/fakes/analytics`, {
      method: 'POST',
      body: JSON.stringify({ name, parameters, userId: currentUserId, userProperties: properties }),
    })
    if (!response.ok) throw new Error(`The local backend responded with ${response.status}`)
  },
  async setUserId(userId) {
    currentUserId = userId
  },
  async setUserProperty(key, value) {
    // Deleted rather than set to null, which would still appear in the JSON of later events.
    if (value === null) delete properties[key]
    else properties[key] = value
  },
}
