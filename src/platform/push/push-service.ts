export interface PushMessage {
  readonly title?: string
  readonly body?: string
  /** What the sender added, such as `action_url`. */
  readonly data: Readonly<Record<string, unknown>>
}

interface PushListeners {
  readonly onToken: (token: string) => void
  /** While the application is in front the phone shows nothing by itself. */
  readonly onMessage: (message: PushMessage) => void
}

export interface PushService {
  listen(this: void, listeners: PushListeners): Promise<void>
  /** Tells of every tap on a push, also of the one that has started the application. */
  onTap(this: void, listener: (data: PushMessage['data']) => void): Promise<void>
  /** Whether notifications may be shown; asks the person when `canAsk` says so. */
  isAllowed(this: void, canAsk: boolean): Promise<boolean>
  /** The address of this phone. */
  token(this: void): Promise<string>
  deleteToken(this: void): Promise<void>
  subscribe(this: void, topic: string): Promise<void>
  show(this: void, message: PushMessage): Promise<void>
}
