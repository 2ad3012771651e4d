export type EventValue = string | number | ReadonlyArray<Readonly<Record<string, string | number>>>

/** The service that counts what people do. What it has taken, it delivers by itself. */
export interface AnalyticsService {
  logEvent(this: void, name: string, parameters: Readonly<Record<string, EventValue>>): Promise<void>
  /** Every later event belongs to this person; `null` is nobody. */
  setUserId(this: void, userId: string | null): Promise<void>
  /** Every later event carries the property until `null` takes it away. */
  setUserProperty(this: void, key: string, value: string | null): Promise<void>
}
