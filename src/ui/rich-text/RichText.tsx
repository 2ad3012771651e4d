import { useMemo, type ComponentType } from 'react'

import type { JsonObject, JsonValue } from '#/core/json'
import { logger } from '#/core/logger'

import { deltaToText, parseDelta } from './delta'
import { LongText } from './LongText'

type Embeds = Readonly<Record<string, ComponentType<{ data: JsonValue }>>>

interface RichTextProps {
  /** The stored Delta. Any user may have written it, so it is never rendered as HTML. */
  readonly content: unknown
  /** The component for each type of embed. Embeds of other types are left out. */
  readonly embeds: Embeds
}

const LOOKS = { bold: 'font-bold', italic: 'italic', underline: 'underline' }

const lookOf = (attributes: JsonObject) =>
  Object.entries(LOOKS)
    .filter(([name]) => attributes[name] === true)
    .map(([, look]) => look)
    .join(' ')

/** Renders a rich text with its styles and embeds, read-only. */
export function RichText({ content, embeds }: RichTextProps) {
  const operations = useMemo(() => {
    try {
      return parseDelta(content)
    } catch (error) {
      logger.error('Parsing a rich text failed', error)
      return [{ text: deltaToText(content), attributes: {} }]
    }
  }, [content])
  return (
    // One block for all lines: with an element for each, a very long text would take seconds.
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
