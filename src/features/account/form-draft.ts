import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'

import { useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { Field } from '#/core/record'
import { withLock } from '#/core/with-lock'
import { globalStorage } from '#/platform/preferences'
import { onLifecycle } from '#/platform/runtime'

/** A cheap phone has better things to do than to write at every letter. */
const WAIT = 1_000

/** What the phone has not kept yet, by its key. It is made a text only then: a long one takes its time. */
const unwritten = new Map<string, () => string | null>()
/** Files cannot be written down, and are there until the application ends. */
const attached = new Map<string, readonly File[]>()
const none: readonly File[] = []
let timer: ReturnType<typeof setTimeout> | undefined

async function writeOne(key: string, textOf: () => string | null): Promise<void> {
  try {
    const text = textOf()
    await (text === null ? globalStorage.removeData(key) : globalStorage.saveData(key, text))
    if (unwritten.get(key) === textOf) unwritten.delete(key)
  } catch (error) {
    logger.error('What is being written is not kept', error)
  }
}

function write(): void {
  clearTimeout(timer)
  timer = undefined
  for (const [key, textOf] of unwritten) void writeOne(key, textOf)
}

const keysOf = (userId: string | null) => `unsent_words:${userId}:`

/**
 * What a person writes in a form, with the files that go with it: kept until it has arrived or they empty it, whatever
 * takes the page or ends the application meanwhile.
 */
export function formDraft<Values>(userId: string | null, name: string, kind: Field<Values>, empty: Values) {
  const key = keysOf(userId) + name
  const files = (): readonly File[] => attached.get(key) ?? none

  function keep(values: Values, chosen = files()): void {
    attached.set(key, chosen)
    const isEmpty = kind.equals(values, empty)
    unwritten.set(key, () => (isEmpty ? null : JSON.stringify(kind.toJson(values))))
    if (isEmpty) write()
    else timer ??= setTimeout(write, WAIT)
  }

  /** What had been written. While it is on its way, the outcome is waited for, so that nothing is sent twice. */
  const read = (): Promise<Values> =>
    withLock(key, async () => {
      try {
        const text = unwritten.has(key) ? unwritten.get(key)!() : await globalStorage.loadData(key)
        return text ? kind.fromJson(JSON.parse(text)) : empty
      } catch (error) {
        logger.error('What was written before cannot be read', error)
        return empty
      }
    })

  /** Runs what sends the form, which is empty once that answers true. */
  const send = <Answer>(run: () => Promise<Answer>): Promise<Answer> =>
    withLock(key, async () => {
      const answer = await run()
      if (answer === true) keep(empty, [])
      return answer
    })

  return { key, files, keep, read, send }
}

/** What somebody has half-written goes with their account. */
export async function deleteFormDrafts(userId: string): Promise<void> {
  for (const held of [unwritten, attached])
    for (const key of held.keys()) if (key.startsWith(keysOf(userId))) held.delete(key)
  await globalStorage.removeAll(keysOf(userId)).catch((error: unknown) => logger.error('Words stay behind', error))
}

/** Whose form it is. Who signs out has not left it; for somebody else it begins anew. */
function useOwner(): string | null {
  const userId = useUserId()
  const [owner, setOwner] = useState(userId)
  if (userId !== null && userId !== owner) setOwner(userId)
  return owner
}

export type FormDraft<Values> = ReturnType<typeof useFormDraft<Values>>

/**
 * `formDraft` for the screen. It is empty and takes nothing until the phone has found what was written before; `begin`
 * may turn that into something else.
 */
export function useFormDraft<Values>(
  name: string,
  kind: Field<Values>,
  empty: Values,
  begin = (found: Values) => found,
) {
  const owner = useOwner()
  const form = useMemo(() => formDraft(owner, name, kind, empty), [owner, name, kind, empty])
  const [shown, setShown] = useState({ key: '', values: empty, files: none })
  const latest = useRef(shown)
  const show = (values: Values, files: readonly File[]) => setShown((latest.current = { key: form.key, values, files }))

  const find = useEffectEvent((found: Values) => show(begin(found), form.files()))
  useEffect(() => {
    let isWanted = true
    void form.read().then((found) => isWanted && find(found))
    // The phone may end an application that is not in front, also behind its own picker of pictures.
    const stop = onLifecycle((state) => state === 'paused' && write())
    return () => {
      isWanted = false
      stop()
      write()
    }
  }, [form])

  const change = (values: Values, files = latest.current.files): void => {
    // The form is not there yet, or belongs to somebody else by now.
    if (latest.current.key !== form.key) return
    form.keep(values, files)
    show(values, files)
  }
  /** Takes what the phone hands over, also after the person has written more. */
  const attach = (next: (before: readonly File[]) => readonly File[]): void =>
    change(latest.current.values, next(latest.current.files))

  const isReady = shown.key === form.key
  const { values, files } = isReady ? shown : { values: empty, files: none }
  return { ...form, isReady, values, files, change, attach }
}
