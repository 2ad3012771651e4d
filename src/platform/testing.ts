import { vi } from 'vitest'

/** The native side of a plug-in, by method. What is not here, the phone does not have either. */
type Native = Readonly<Record<string, (options: never) => unknown>>

type Listener = (data: unknown) => void

/**
 * A phone under the adapters, in the place of the bridge that the shell lays into the page: Capacitor and the scripts of
 * the plug-ins run as they are. An adapter is imported after it.
 */
export function fakePhone(platform: 'android' | 'ios', plugins: Readonly<Record<string, Native>>) {
  const listeners = new Map<string, { readonly event: string; readonly listener: Listener }>()
  const kept = new Map<string, unknown>()
  let lastId = 0

  function listen(event: string, listener: Listener): string {
    const id = String(++lastId)
    listeners.set(id, { event, listener })
    if (kept.has(event)) listener(kept.get(event))
    kept.delete(event)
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
    /** What a plug-in tells whoever listens now. */
    tell(this: void, event: string, data?: unknown): void {
      for (const one of [...listeners.values()]) if (one.event === event) one.listener(data)
    },
    /** What it has kept from before anybody listened. */
    tellFirstListener: (event: string, data: unknown) => void kept.set(event, data),
  }
}
