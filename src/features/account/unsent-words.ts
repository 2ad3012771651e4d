import { useEffect, useState } from 'react'

import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import type { Field } from '#/core/record'
import { globalStorage } from '#/platform/preferences'
import { onLifecycle } from '#/platform/runtime'

const WAIT = 300

/** What the phone has not been given yet, by its key; `null` where something is to be forgotten. */
const unwritten = new Map<string, string | null>()
let timer: ReturnType<typeof setTimeout> | undefined

function write(): void {
  clearTimeout(timer)
  timer = undefined
  for (const [key, text] of unwritten) {
    const done = text === null ? globalStorage.removeData(key) : globalStorage.saveData(key, text)
    done.catch((error: unknown) => logger.error('What is being written is not kept', error))
  }
  unwritten.clear()
}

async function read<Words>(key: string, kind: Field<Words>): Promise<Words | null> {
  try {
    const text = unwritten.has(key) ? unwritten.get(key) : await globalStorage.loadData(key)
    return text ? kind.fromJson(JSON.parse(text)) : null
  } catch (error) {
    logger.error('What was written before cannot be read', error)
    return null
  }
}

interface UnsentWords<Words> {
  /** What the person had written here when the form was left. */
  readonly before: Words | null
  /** Takes every change; `null` once they are sent, or the form is empty. */
  readonly keep: (words: Words | null) => void
}

/**
 * Keeps what somebody writes in a form until it is sent or they empty it, whatever takes the page or ends the
 * application meanwhile. Who comes back to the form finds it there, and nobody else does. `undefined` for a moment, while
 * the phone looks.
 */
export function useUnsentWords<Words>(form: string, kind: Field<Words>): UnsentWords<Words> | undefined {
  const [userId] = useState(currentUserId)
  const key = `unsent_words:${userId}:${form}`
  const [found, setFound] = useState<UnsentWords<Words> & { readonly key: string }>()
  useEffect(() => {
    let isWanted = true
    void read(key, kind).then((before) => {
      const keep = (words: Words | null) => {
        unwritten.set(key, words && JSON.stringify(kind.toJson(words)))
        timer ??= setTimeout(write, WAIT)
      }
      if (isWanted) setFound({ key, before, keep })
    })
    // The phone may end an application that is not in front, also behind its own picker of pictures.
    const stop = onLifecycle((state) => state === 'paused' && write())
    return () => {
      isWanted = false
      stop()
    }
  }, [key, kind])
  return found?.key === key ? found : undefined
}
