export interface PushMessage {
  readonly title?: string
  readonly body?: string
  /** Custom data from the sender, such as `action_url`. */
  readonly data: Readonly<Record<string, unknown>>
}

interface PushListeners {
  readonly onToken: (token: string) => void
  /** Called while the app is in the foreground, when an Android phone does not show the push itself. */
  readonly onMessage: (message: PushMessage) => void
}

export interface PushService {
  listen(this: void, listeners: PushListeners): Promise<void>
  /** Calls the listener for each tap on a push, also for the one that has started the app. */
  onTap(this: void, listener: (data: PushMessage['data']) => void): Promise<void>
  /** Whether the phone permits notifications. With `canAsk` the user may be asked for the permission. */
  isAllowed(this: void, canAsk: boolean): Promise<boolean>
  /** Identifies this phone for the sender of pushes. */
  token(this: void): Promise<string>
  deleteToken(this: void): Promise<void>
  subscribe(this: void, topic: string): Promise<void>
  show(this: void, message: PushMessage): Promise<void>
}
