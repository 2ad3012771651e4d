// Form drafts: what a user has typed and attached survives leaving the page, and the text also a restart.
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'

import { useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { Field } from '#/core/record'
import { withLock } from '#/core/with-lock'
import { texts } from '#/l10n'
import { globalStorage } from '#/platform/preferences'
import { onLifecycle } from '#/platform/runtime'
import { showSimpleDialog } from '#/ui/dialogs'

/** In milliseconds. Storing at each key press would slow down a low-end device. */
const STORE_DELAY = 1_000

/** Drafts that are still to be stored, by key. Serialising a long text takes time, so it happens only then. */
const unstored = new Map<string, () => string | null>()
/** Files cannot be stored. They stay in memory until the app ends. */
const attached = new Map<string, readonly File[]>()
const noFiles: readonly File[] = []
/** Marks a form that had files when the app ended: this list itself, not any empty one. A dialog tells the user. */
const lostFiles: readonly File[] = []
/** The keys of forms that are on screen or being sent. A form that is both has its key in here twice. */
const inUse: string[] = []
let timer: ReturnType<typeof setTimeout> | undefined

async function storeOne(key: string, serialise: () => string | null): Promise<void> {
  try {
    const text = serialise()
    await (text === null ? globalStorage.removeData(key) : globalStorage.saveData(key, text))
    if (unstored.get(key) === serialise) unstored.delete(key)
  } catch (error) {
    logger.error('Storing a form draft failed', error)
  }
}

/** Stores all drafts now. Never rejects. */
async function flush(): Promise<void> {
  clearTimeout(timer)
  timer = undefined
  await Promise.all([...unstored].map(([key, serialise]) => storeOne(key, serialise)))
}

const keyPrefix = (userId: string | null) => `unsent_words:${userId}:`

/** Returns a function that ends the use. */
function markInUse(key: string): () => void {
  inUse.push(key)
  return () => void inUse.splice(inUse.indexOf(key), 1)
}

/**
 * The draft of a form with its files. It is kept until it has been sent or the user empties it. Phones hold drafts of
 * older versions: a new field of `kind` is `nullable` or `withDefault`.
 */
export function formDraft<Values>(userId: string | null, name: string, kind: Field<Values>, empty: Values) {
  const key = keyPrefix(userId) + name
  /** Stored while the form has files. */
  const filesKey = `${key}:files`
  const files = (): readonly File[] => attached.get(key) ?? noFiles

  function keep(values: Values, chosen = files()): void {
    attached.set(key, chosen)
    unstored.set(filesKey, () => (chosen.length > 0 || chosen === lostFiles ? 'attached' : null))
    const isEmpty = kind.equals(values, empty)
    unstored.set(key, () => (isEmpty ? null : JSON.stringify(kind.toJson(values))))
    if (isEmpty) void flush()
    else timer ??= setTimeout(() => void flush(), STORE_DELAY)
  }

  async function load(): Promise<Values> {
    try {
      const hadFiles = (await globalStorage.loadData(filesKey)) !== null
      if (hadFiles && !attached.has(key)) attached.set(key, lostFiles)
      const text = unstored.has(key) ? unstored.get(key)!() : await globalStorage.loadData(key)
      return text ? kind.fromJson(JSON.parse(text)) : empty
    } catch (error) {
      logger.error('Loading a form draft failed', error)
      return empty
    }
  }

  /** Like `load`, but waits while the form is being sent. Otherwise the user could send the same text again. */
  const read = (): Promise<Values> => withLock(key, load)

  /** Runs the request that sends the form. If it resolves to true, the form is emptied. */
  const send = <Result>(run: () => Promise<Result>): Promise<Result> =>
    withLock(key, async () => {
      const release = markInUse(key)
      try {
        const result = await run()
        if (result === true) keep(empty, [])
        return result
      } finally {
        release()
      }
    })

  return { key, files, keep, load, read, send, isInUse: () => inUse.includes(key) }
}

/** Deletes the drafts of a user who has deleted the account. */
export async function deleteFormDrafts(userId: string): Promise<void> {
  for (const drafts of [unstored, attached])
    for (const key of drafts.keys()) if (key.startsWith(keyPrefix(userId))) drafts.delete(key)
  await globalStorage
    .removeAll(keyPrefix(userId))
    .catch((error: unknown) => logger.error('Deleting the form drafts failed', error))
}

/** The user whose draft is shown. It stays on screen after signing out, until another user signs in. */
function useOwner(): string | null {
  const userId = useUserId()
  const [owner, setOwner] = useState(userId)
  if (userId !== null && userId !== owner) setOwner(userId)
  return owner
}

export type FormDraft<Values> = ReturnType<typeof useFormDraft<Values>>

/**
 * `formDraft` as React state. Until `isReady` the form is empty and ignores changes. `begin` can change the loaded
 * draft before it is shown.
 */
export function useFormDraft<Values>(
  name: string,
  kind: Field<Values>,
  empty: Values,
  begin = (loaded: Values) => loaded,
) {
  const owner = useOwner()
  const form = useMemo(() => formDraft(owner, name, kind, empty), [owner, name, kind, empty])
  const [shown, setShown] = useState({ key: '', values: empty, files: noFiles })
  const latest = useRef(shown)
  const show = (values: Values, files: readonly File[]) => setShown((latest.current = { key: form.key, values, files }))

  const showLoaded = useEffectEvent((loaded: Values) => {
    const values = begin(loaded)
    if (form.files() === lostFiles) {
      form.keep(values, noFiles)
      void showSimpleDialog({ content: texts().filesLost })
    }
    show(values, form.files())
  })
  useEffect(() => {
    let isMounted = true
    const release = markInUse(form.key)
    void form.read().then((loaded) => isMounted && showLoaded(loaded))
    // The phone may end an app in the background, also while the user picks an image.
    const stop = onLifecycle((state) => state === 'paused' && void flush())
    return () => {
      isMounted = false
      release()
      stop()
      void flush()
    }
  }, [form])

  const change = (values: Values, files = latest.current.files): void => {
    // Not ready yet, or another user has signed in.
    if (latest.current.key !== form.key) return
    form.keep(values, files)
    show(values, files)
  }
  /** Changes the values. A response may arrive after the user has typed more, so they are based on the latest ones. */
  const edit = (next: (before: Values) => Values): void => change(next(latest.current.values))
  /** Changes the values and stores them at once: before a request that must not be repeated after a restart. */
  const store = (values: Values): Promise<void> => {
    change(values)
    return flush()
  }
  /** Changes the files. The picker may return after the user has typed more, so they are based on the latest ones. */
  const attach = (next: (before: readonly File[]) => readonly File[]): void =>
    change(latest.current.values, next(latest.current.files))

  const isReady = shown.key === form.key
  const { values, files } = isReady ? shown : { values: empty, files: noFiles }
  return { ...form, isReady, values, files, change, edit, store, attach }
}
