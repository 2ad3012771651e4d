import { useMemo, type ComponentType } from 'react'

import type { JsonObject, JsonValue } from '#/core/json'
import { logger } from '#/core/logger'

import { deltaToText, parseDelta } from './delta'
import { LongText } from './LongText'

type Embeds = Readonly<Record<string, ComponentType<{ data: JsonValue }>>>

interface RichTextProps {
  /** As it is stored. It may come from anybody: it is drawn as data, and nothing in it runs. */
  readonly content: unknown
  /** What draws each kind of thing between the letters; a kind without one is left out. */
  readonly embeds: Embeds
}

const LOOKS = { bold: 'font-bold', italic: 'italic', underline: 'underline' }

const lookOf = (attributes: JsonObject) =>
  Object.entries(LOOKS)
    .filter(([name]) => attributes[name] === true)
    .map(([, look]) => look)
    .join(' ')

/** A post or an answer with its styles, pictures and cards, for reading. */
export function RichText({ content, embeds }: RichTextProps) {
  const operations = useMemo(() => {
    try {
      return parseDelta(content)
    } catch (error) {
      logger.error('A rich text could not be read', error)
      return [{ text: deltaToText(content), attributes: {} }]
    }
  }, [content])
  return (
    // One block for all lines: an element for each takes seconds in a very long text.
    <div className="wrap-anywhere whitespace-pre-wrap">
      {operations.map((operation, index) => {
        if ('text' in operation) {
          return (
            <span key={index} className={lookOf(operation.attributes)}>
              <LongText text={operation.text} />
            </span>
          )
        }
        const Embed = Object.hasOwn(embeds, operation.kind) ? embeds[operation.kind] : undefined
        return (
          Embed && (
            <span key={index} className="inline-block w-full align-top">
              <Embed data={operation.data} />
            </span>
          )
        )
      })}
    </div>
  )
}
