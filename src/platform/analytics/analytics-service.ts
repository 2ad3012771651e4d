export type EventValue = string | number | ReadonlyArray<Readonly<Record<string, string | number>>>

/** The analytics service. It queues events and delivers them itself. */
export interface AnalyticsService {
  logEvent(this: void, name: string, parameters: Readonly<Record<string, EventValue>>): Promise<void>
  /** Sets the user of all later events. Null: no user is signed in. */
  setUserId(this: void, userId: string | null): Promise<void>
  /** Adds the property to all later events. Null removes it. */
  setUserProperty(this: void, key: string, value: string | null): Promise<void>
}
