import { setTimeout as pause } from 'node:timers/promises'

import { callerOf, type Caller } from '../caller'
import type { Change } from './changes'

/** A subscription of a channel, in the format of the client library. */
interface Subscription {
  readonly event: string
  readonly table: string
  readonly filter?: string
}

interface Payload {
  readonly config?: { readonly postgres_changes?: readonly Subscription[] }
  readonly access_token?: string
}

interface Channel {
  readonly subscriptions: readonly Subscription[]
  readonly caller: Caller
  /** Whether changes are delivered. */
  readonly isReady: boolean
}

type Message = [joinRef: string | null, ref: string | null, topic: string, event: string, payload: Payload]

/** The server's side of one WebSocket. */
export interface RealtimeConnection {
  receive(text: string): Promise<void>
  close(): void
}

export interface ChangeSource {
  /** Resolves when it has started. Called once, at the first subscription. */
  readonly listen: (onChange: (change: Change) => void) => Promise<void>
  /** Returns the changed row if the caller may read it and it matches the filter. */
  readonly fetchRow: (caller: Caller, change: Change, filter?: string) => Promise<object | undefined>
}

/** In milliseconds. The hosted server, too, confirms a subscription some time before it delivers changes. */
const READY_DELAY = 300

/** Sends changed rows to subscribers. Each receives only rows that it may read. */
export function realtimeServer({ listen, fetchRow }: ChangeSource) {
  const connections = new Set<(change: Change) => Promise<void>>()
  let listening: Promise<void> | undefined

  return function connect(apikey: string, send: (text: string) => void): RealtimeConnection {
    const channels = new Map<string, Channel>()
    const callerWith = (token = apikey) => callerOf(new Headers({ apikey, authorization: `Bearer ${token}` }))

    const sendSystem = (topic: string, status: 'ok' | 'error', message: string) =>
      send(JSON.stringify([null, null, topic, 'system', { extension: 'postgres_changes', status, message }]))

    async function sendChange(change: Change): Promise<void> {
      const { type, table, at } = change
      for (const [topic, { subscriptions, caller, isReady }] of channels) {
        if (!isReady) continue
        for (const [index, subscription] of subscriptions.entries()) {
          if (subscription.table !== table || !['*', type].includes(subscription.event)) continue
          const record = await fetchRow(caller, change, subscription.filter)
          if (!record) continue
          const data = { schema: 'public', table, type, commit_timestamp: at, columns: [], record, old_record: {} }
          const payload = { ids: [index + 1], data: { ...data, errors: null } }
          send(JSON.stringify([null, null, topic, 'postgres_changes', payload]))
        }
      }
    }
    const onChange = (change: Change) =>
      sendChange(change).catch((error: Error) => {
        for (const topic of channels.keys()) sendSystem(topic, 'error', error.message)
      })
    connections.add(onChange)

    /** Handles a message of the client. Resolves to the response, or undefined if the client expects none. */
    async function handleMessage(
      topic: string,
      event: string,
      { config, access_token }: Payload,
    ): Promise<object | undefined> {
      if (event === 'access_token') {
        const caller = await callerWith(access_token)
        const channel = channels.get(topic)
        if (channel) channels.set(topic, { ...channel, caller })
        return undefined
      }
      if (event === 'phx_leave') channels.delete(topic)
      if (event !== 'phx_join') return {}
      listening ??= listen((change) => connections.forEach((notify) => void notify(change)))
      await listening
      const subscriptions = config?.postgres_changes ?? []
      channels.set(topic, { subscriptions, caller: await callerWith(access_token), isReady: false })
      // The client compares them with its request.
      return { postgres_changes: subscriptions.map((subscription, index) => ({ ...subscription, id: index + 1 })) }
    }

    async function startDelivery(topic: string): Promise<void> {
      await pause(READY_DELAY)
      const channel = channels.get(topic)
      if (!channel) return
      channels.set(topic, { ...channel, isReady: true })
      sendSystem(topic, 'ok', 'Subscribed to PostgreSQL')
    }

    return {
      async receive(text) {
        const [joinRef, ref, topic, event, payload] = JSON.parse(text) as Message
        const reply = (status: string, response: object) =>
          send(JSON.stringify([joinRef, ref, topic, 'phx_reply', { status, response }]))
        try {
          const response = await handleMessage(topic, event, payload)
          if (response) reply('ok', response)
          if (event === 'phx_join') await startDelivery(topic)
        } catch (error) {
          channels.delete(topic)
          reply('error', { reason: (error as Error).message })
        }
      },
      close: () => void connections.delete(onChange),
    }
  }
}
