import { useEffect, useMemo, useState } from 'react'

import { useUserId } from '#/backend/session'
import { inTurn } from '#/core/in-turn'
import { logger } from '#/core/logger'
import type { Field } from '#/core/record'
import { globalStorage } from '#/platform/preferences'
import { onLifecycle } from '#/platform/runtime'

/** A cheap phone has better things to do than to write at every letter. */
const WAIT = 1_000

/** What the phone has not kept yet, by its key. It is made a text only then: a long one takes its time. */
const unwritten = new Map<string, () => string | null>()
/** Files cannot be written down, and are there until the application ends. */
const attached = new Map<string, readonly File[]>()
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

/**
 * What a person writes in a form, kept until it has arrived or they empty it, whatever takes the page or ends the
 * application meanwhile.
 */
export function unsentWords<Words>(userId: string | null, form: string, kind: Field<Words>) {
  const key = `unsent_words:${userId}:${form}`
  return {
    /** Names the form and its person. */
    key,
    userId,
    /** What had been written. While it is on its way, the outcome is waited for, so that nothing is sent twice. */
    read: (): Promise<Words | null> =>
      inTurn(key, async () => {
        try {
          const text = unwritten.has(key) ? unwritten.get(key)!() : await globalStorage.loadData(key)
          return text ? kind.fromJson(JSON.parse(text)) : null
        } catch (error) {
          logger.error('What was written before cannot be read', error)
          return null
        }
      }),
    /** Takes every change; `null` once the words have arrived, or the form is empty. */
    keep(words: Words | null): void {
      unwritten.set(key, () => words && JSON.stringify(kind.toJson(words)))
      if (words === null) write()
      else timer ??= setTimeout(write, WAIT)
    },
    /** What goes with the words. */
    files: (): readonly File[] => attached.get(key) ?? [],
    attach: (files: readonly File[]): void => void attached.set(key, files),
    /** Runs what sends the words. */
    send: <Answer>(run: () => Promise<Answer>): Promise<Answer> => inTurn(key, run),
  }
}

/** Whose form it is. Who signs out has not left it; for somebody else it begins anew. */
function useOwner(): string | null {
  const userId = useUserId()
  const [owner, setOwner] = useState(userId)
  if (userId !== null && userId !== owner) setOwner(userId)
  return owner
}

export type UnsentWords<Words> = ReturnType<typeof unsentWords<Words>> & {
  /** What the person had written here when the form was left. */
  readonly before: Words | null
}

/** `unsentWords` for the form on screen, which waits for them: `undefined` while the phone looks. */
export function useUnsentWords<Words>(form: string, kind: Field<Words>): UnsentWords<Words> | undefined {
  const owner = useOwner()
  const words = useMemo(() => unsentWords(owner, form, kind), [form, kind, owner])
  const [found, setFound] = useState<UnsentWords<Words>>()
  useEffect(() => {
    let isWanted = true
    void words.read().then((before) => isWanted && setFound({ ...words, before }))
    // The phone may end an application that is not in front, also behind its own picker of pictures.
    const stop = onLifecycle((state) => state === 'paused' && write())
    return () => {
      isWanted = false
      stop()
      write()
    }
  }, [words])
  return found?.key === words.key ? found : undefined
}
