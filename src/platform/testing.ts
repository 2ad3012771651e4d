import { vi } from 'vitest'

/** The native methods of a plug-in. A method that is missing here does not exist on the phone. */
type Native = Readonly<Record<string, (options: never) => unknown>>

type Listener = (data: unknown) => void

/**
 * Replaces the native side of Capacitor, so that tests run the adapters with the real scripts of the plug-ins. Import the
 * adapter after this call.
 */
export function fakePhone(platform: 'android' | 'ios', plugins: Readonly<Record<string, Native>>) {
  const listeners = new Map<string, { readonly event: string; readonly listener: Listener }>()
  const retained = new Map<string, unknown>()
  let lastId = 0

  function listen(event: string, listener: Listener): string {
    const id = String(++lastId)
    listeners.set(id, { event, listener })
    if (retained.has(event)) listener(retained.get(event))
    retained.delete(event)
    return id
  }

  vi.stubGlobal('androidBridge', platform === 'android' ? {} : undefined)
  vi.stubGlobal('webkit', platform === 'ios' ? { messageHandlers: { bridge: {} } } : undefined)
  vi.stubGlobal('Capacitor', {
    getPlatform: () => platform,
    PluginHeaders: Object.entries(plugins).map(([name, native]) => ({
      name,
      methods: [
        { name: 'addListener' },
        { name: 'removeListener' },
        ...Object.keys(native).map((method) => ({ name: method, rtype: 'promise' })),
      ],
    })),
    nativePromise: async (plugin: string, method: string, options: never) => plugins[plugin]![method]!(options),
    nativeCallback(_: string, method: string, options: { eventName: string; callbackId: string }, listener: Listener) {
      if (method === 'addListener') return listen(options.eventName, listener)
      listeners.delete(options.callbackId)
    },
  })

  return {
    /** Sends an event of a plug-in to the current listeners. */
    sendEvent(this: void, event: string, data?: unknown): void {
      for (const one of [...listeners.values()]) if (one.event === event) one.listener(data)
    },
    /** Retains an event for the first listener, as plug-ins do before there is one. */
    retainEvent: (event: string, data: unknown) => void retained.set(event, data),
  }
}
