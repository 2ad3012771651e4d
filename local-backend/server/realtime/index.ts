import { callerOf, type Caller } from '../caller'
import type { Change } from './changes'

/** What a channel wants to hear of, in the words of the client library. */
interface Wish {
  readonly event: string
  readonly table: string
  readonly filter?: string
}

interface Payload {
  readonly config?: { readonly postgres_changes?: readonly Wish[] }
  readonly access_token?: string
}

type Message = [joinRef: string | null, ref: string | null, topic: string, event: string, payload: Payload]

/** A phone's end of the line, once it is open. */
export interface Line {
  receive(text: string): Promise<void>
  close(): void
}

/** What the world behind the channels can do. */
export interface Source {
  /** Resolves when nothing is missed any more. Asked for once. */
  readonly hear: (tell: (change: Change) => void) => Promise<void>
  /** The changed row, if this caller may see it and it fits the filter. */
  readonly read: (caller: Caller, change: Change, filter?: string) => Promise<object | undefined>
}

/** Tells phones of changed rows. Each hears only of what it could read itself. */
export function realtime({ hear, read }: Source) {
  const phones = new Set<(change: Change) => Promise<void>>()
  let hearing: Promise<void> | undefined

  return function connect(apikey: string, send: (text: string) => void): Line {
    const channels = new Map<string, { readonly wishes: readonly Wish[]; readonly caller: Caller }>()
    const callerWith = (token = apikey) => callerOf(new Headers({ apikey, authorization: `Bearer ${token}` }))

    async function tell(change: Change): Promise<void> {
      const { type, table, at } = change
      for (const [topic, { wishes, caller }] of channels) {
        for (const [index, wish] of wishes.entries()) {
          if (wish.table !== table || !['*', type].includes(wish.event)) continue
          const record = await read(caller, change, wish.filter)
          if (!record) continue
          const data = { schema: 'public', table, type, commit_timestamp: at, columns: [], record, old_record: {} }
          const payload = { ids: [index + 1], data: { ...data, errors: null } }
          send(JSON.stringify([null, null, topic, 'postgres_changes', payload]))
        }
      }
    }
    const phone = (change: Change) =>
      tell(change).catch((error: Error) => {
        const payload = { extension: 'postgres_changes', status: 'error', message: error.message }
        for (const topic of channels.keys()) send(JSON.stringify([null, null, topic, 'system', payload]))
      })
    phones.add(phone)

    /** Does what a message asks for; what is returned goes back as the answer. */
    async function obey(topic: string, event: string, { config, access_token }: Payload): Promise<object | undefined> {
      const channel = channels.get(topic)
      if (event === 'access_token') {
        if (channel) channels.set(topic, { ...channel, caller: await callerWith(access_token) })
        return undefined
      }
      if (event === 'phx_leave') channels.delete(topic)
      if (event !== 'phx_join') return {}
      hearing ??= hear((change) => phones.forEach((one) => void one(change)))
      await hearing
      const wishes = config?.postgres_changes ?? []
      channels.set(topic, { wishes, caller: await callerWith(access_token) })
      // The client compares them with what it has asked for.
      return { postgres_changes: wishes.map((wish, index) => ({ ...wish, id: index + 1 })) }
    }

    return {
      async receive(text) {
        const [joinRef, ref, topic, event, payload] = JSON.parse(text) as Message
        const reply = (status: string, response: object) =>
          send(JSON.stringify([joinRef, ref, topic, 'phx_reply', { status, response }]))
        try {
          const response = await obey(topic, event, payload)
          if (response) reply('ok', response)
        } catch (error) {
          channels.delete(topic)
          reply('error', { reason: (error as Error).message })
        }
      },
      close: () => void phones.delete(phone),
    }
  }
}
