import { formatDateTime, parseDateTime, type DateTime } from '#/core/date-time'
import { isJsonObject, isSameJson, jsonTypeOf, type JsonObject, type JsonValue } from '#/core/json'

/** How one kind of value is read from JSON, written and compared. A record is a field too, so records nest. */
export interface Field<Value> {
  /** The JSON key when it is not the field's name in snake_case; null for a field that JSON does not carry. */
  readonly key?: string | null
  fromJson(this: void, json: unknown): Value
  toJson(this: void, value: Value): JsonValue
  equals(this: void, a: Value, b: Value): boolean
}

type Table = Readonly<Record<string, Field<unknown>>>
type Row<Fields> = { readonly [Name in keyof Fields]: RecordOf<Fields[Name]> }

/** The type of the values of a record, an enumeration or any other field. */
export type RecordOf<Kind> = Kind extends Field<infer Value> ? Value : never

interface Rules<Value> {
  /** Looks at the whole object before its fields are read; what it throws reaches the caller as it is. */
  readonly prepare?: (json: JsonObject, keys: readonly string[]) => JsonObject
  /** Refuses a row whose fields are right one by one but not together. */
  readonly check?: (row: Value) => void
  /** The name in failures, when it is not the record's with an underscore before it. */
  readonly reportedName?: string
}

/** A row could not be read: names the innermost record and the key at fault. */
export class RecordReadException extends Error {
  override readonly name = 'RecordReadException'
  readonly reason: string

  constructor(
    readonly record: string,
    readonly key: string,
    readonly json: JsonObject,
    cause: unknown,
  ) {
    const reason = cause instanceof Error ? cause.message : String(cause)
    super(`Could not create \`${record}\`.\nThere is a problem with "${key}".\n${reason}`, { cause })
    this.reason = reason
  }

  override toString() {
    return `${this.name}\n${this.message}`
  }
}

const snakeCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)

/** Makes a kind of record from the table of its fields; JSON is read and written in the table's order. */
export function record<Fields extends Table>(name: string, fields: Fields, rules: Rules<Row<Fields>> = {}) {
  const reportedName = rules.reportedName ?? `_${name}`
  const columns = Object.entries(fields).map(([name, field]) => ({
    ...field,
    name,
    key: field.key === undefined ? snakeCase(name) : field.key,
  }))
  const keys = columns.flatMap(({ key }) => key ?? [])

  function fromJson(json: unknown): Row<Fields> {
    if (!isJsonObject(json)) throw mismatch('an object', json)
    const source = rules.prepare ? rules.prepare(json, keys) : json
    const row: Record<string, unknown> = {}
    let reading = ''
    try {
      for (const column of columns) {
        reading = column.key ?? column.name
        row[column.name] = column.fromJson(column.key === null ? null : source[column.key])
      }
    } catch (error) {
      throw error instanceof RecordReadException ? error : new RecordReadException(reportedName, reading, source, error)
    }
    rules.check?.(row as Row<Fields>)
    return row as Row<Fields>
  }

  function toJson(row: Row<Fields>): JsonObject {
    const json: Record<string, JsonValue> = {}
    for (const column of columns) if (column.key !== null) json[column.key] = column.toJson(row[column.name])
    return json
  }

  function equals(a: Row<Fields>, b: Row<Fields>): boolean {
    if (a === b) return true
    for (const column of columns) if (!column.equals(a[column.name], b[column.name])) return false
    return true
  }

  return { fromJson, toJson, equals }
}

export const mismatch = (expected: string, json: unknown) =>
  new TypeError(`Expected ${expected}, got ${jsonTypeOf(json)}`)

const isSame = (a: unknown, b: unknown) => a === b

/** A JSON number; a fraction is dropped. */
export const int: Field<number> = {
  fromJson(json) {
    if (typeof json !== 'number') throw mismatch('a number', json)
    return Math.trunc(json)
  },
  toJson: (value) => value,
  equals: isSame,
}

/** A JSON number as it is. */
export const number: Field<number> = { ...int, fromJson: (json) => (int.fromJson(json), json as number) }

export const text: Field<string> = {
  fromJson(json) {
    if (typeof json !== 'string') throw mismatch('a text', json)
    return json
  },
  toJson: (value) => value,
  equals: isSame,
}

export const bool: Field<boolean> = {
  fromJson(json) {
    if (typeof json !== 'boolean') throw mismatch('true or false', json)
    return json
  },
  toJson: (value) => value,
  equals: isSame,
}

/** An object kept as it came: a text in several languages by language code, or a payload. */
export const json: Field<JsonObject> = {
  fromJson(json) {
    if (!isJsonObject(json)) throw mismatch('an object', json)
    return json
  },
  toJson: (value) => value,
  equals: isSameJson,
}

export const dateTime: Field<DateTime> = {
  fromJson: (json) => parseDateTime(text.fromJson(json)),
  toJson: formatDateTime,
  equals: (a, b) => a.micros === b.micros && a.isUtc === b.isUtc,
}

/** One of the given texts. `unknownText` opens the message about any other. */
export const enumeration = <const Value extends string>(
  values: readonly Value[],
  unknownText?: string,
): Field<Value> & { readonly values: readonly Value[] } => ({
  values,
  fromJson(json) {
    const given = text.fromJson(json)
    const value = values.find((value) => value === given)
    if (value !== undefined) return value
    throw new RangeError(
      unknownText ? unknownText + given : `\`${given}\` is not one of the supported values: ${values.join(', ')}`,
    )
  },
  toJson: (value) => value,
  equals: isSame,
})

export const list = <Value>(item: Field<Value>): Field<readonly Value[]> => ({
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return json.map((value: unknown) => item.fromJson(value))
  },
  toJson: (values) => values.map((value) => item.toJson(value)),
  equals: (a, b) =>
    a === b || (a.length === b.length && a.every((value, index) => item.equals(value, b[index] as Value))),
})

/** An object whose values are all of one kind. */
export const mapOf = <Value>(item: Field<Value>): Field<Readonly<Record<string, Value>>> => {
  const convert = <From, To>(from: Readonly<Record<string, From>>, one: (value: From) => To) =>
    Object.fromEntries(Object.entries(from).map(([key, value]) => [key, one(value)]))
  return {
    fromJson: (value) => convert(json.fromJson(value), item.fromJson),
    toJson: (values) => convert(values, item.toJson),
    equals(a, b) {
      const keys = Object.keys(a)
      return (
        keys.length === Object.keys(b).length &&
        keys.every((key) => Object.hasOwn(b, key) && item.equals(a[key] as Value, b[key] as Value))
      )
    },
  }
}

type KeyOption = Pick<Field<unknown>, 'key'>

/** A field as it is, under another JSON key. */
export const required = <Value>(field: Field<Value>, { key }: KeyOption): Field<Value> => ({ ...field, key })

export const nullable = <Value>(field: Field<Value>, { key }: KeyOption = {}): Field<Value | null> => ({
  key,
  fromJson: (json) => (json === null || json === undefined ? null : field.fromJson(json)),
  toJson: (value) => (value === null ? null : field.toJson(value)),
  equals: (a, b) => a === b || (a !== null && b !== null && field.equals(a, b)),
})

export const withDefault = <Value>(field: Field<Value>, value: Value, { key }: KeyOption = {}): Field<Value> => ({
  ...field,
  key,
  fromJson: (json) => (json === null || json === undefined ? value : field.fromJson(json)),
})

/** The rows of an answer that carries them bare or under "data"; undefined when it has neither. */
export function extractJsonRows(answer: unknown): JsonObject[] | undefined {
  const rows: unknown = isJsonObject(answer) ? answer.data : answer
  if (!Array.isArray(rows)) return undefined
  return rows.map((row: unknown) => {
    if (!isJsonObject(row)) throw new TypeError(`Expected an object in the list of rows, got ${jsonTypeOf(row)}`)
    return row
  })
}
