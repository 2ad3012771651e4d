// Schemas: one table of fields gives the type, JSON parsing, serialisation and equality.
import { formatDateTime, parseDateTime, type DateTime } from '#/core/date-time'
import { isJsonObject, isSameJson, jsonTypeOf, type JsonObject, type JsonValue } from '#/core/json'

/** Parses, serialises and compares one type of value. A record is a field too, so records nest. */
export interface Field<Value> {
  /** The JSON key, if it is not the field's name in snake_case. Null: the field is not in the JSON. */
  readonly key?: string | null
  fromJson(this: void, json: unknown): Value
  toJson(this: void, value: Value): JsonValue
  equals(this: void, a: Value, b: Value): boolean
}

type Table = Readonly<Record<string, Field<unknown>>>
type Row<Fields> = { readonly [Name in keyof Fields]: RecordOf<Fields[Name]> }

/** The value type of a record, an enumeration or any other field. */
export type RecordOf<Kind> = Kind extends Field<infer Value> ? Value : never

interface Rules<Value> {
  /** Checks or changes the JSON object before its fields are parsed. Its exceptions reach the caller unwrapped. */
  readonly prepare?: (json: JsonObject, keys: readonly string[]) => JsonObject
  /** Throws if the fields are valid one by one but not together. */
  readonly check?: (row: Value) => void
  /** The name in error messages, if it is not the record's name after an underscore. */
  readonly reportedName?: string
}

/** A row is invalid. Names the innermost record and the key at fault. */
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

/** Defines a record type by its table of fields. The table gives the order in the JSON too. */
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

/** A JSON number without its fraction. */
export const int: Field<number> = {
  fromJson(json) {
    if (typeof json !== 'number') throw mismatch('a number', json)
    return Math.trunc(json)
  },
  toJson: (value) => value,
  equals: isSame,
}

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

/** Any JSON object, unchanged: a text by language code, or a payload. */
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

/** One of the given texts. `unknownText` begins the error message about any other. */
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

/** An object whose values all have one type. */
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

/** The same field under another JSON key. */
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

/** Returns the rows of a response, which may be a list or have one under "data". Undefined if there is none. */
export function extractJsonRows(response: unknown): JsonObject[] | undefined {
  const rows: unknown = isJsonObject(response) ? response.data : response
  if (!Array.isArray(rows)) return undefined
  return rows.map((row: unknown) => {
    if (!isJsonObject(row)) throw new TypeError(`Expected an object in the list of rows, got ${jsonTypeOf(row)}`)
    return row
  })
}
