import { Failure } from '../failure'

/** A column, or a path inside a JSON column: `name->>ko`. */
export interface Field {
  readonly column: string
  readonly path: readonly string[]
  /** The last step was `->>`. */
  readonly asText: boolean
}

export interface Comparison {
  readonly field: Field
  readonly not: boolean
  readonly operator: string
  readonly value: string
}

export type Condition =
  | Comparison
  | { readonly every: boolean; readonly not: boolean; readonly conditions: readonly Condition[] }

export interface Order {
  readonly field: Field
  /** Sorts by a field of this embedded row. */
  readonly embed: string | undefined
  readonly descending: boolean
  readonly nulls: 'first' | 'last' | undefined
}

/** What a request selects, filters and sorts of one table. Every embed has a level of its own. */
export interface Level {
  readonly fields: Array<{ readonly alias: string | undefined; readonly field: Field }>
  readonly embeds: Embed[]
  readonly conditions: Condition[]
  order: Order[]
  limit?: number
  offset?: number
}

export interface Embed {
  readonly key: string
  readonly target: string
  readonly hints: readonly string[]
  readonly inner: boolean
  readonly spread: boolean
  readonly level: Level
}

const unreadable = (what: string, text: string) =>
  new Failure(400, { code: 'PGRST100', message: `Cannot read ${what}: "${text}"`, details: null, hint: null })

/** Nested lists are split once for each level, so deep ones would keep the server busy. */
const MAX_DEPTH = 20

/** Splits at commas outside quotes, brackets and braces. */
export function split(text: string): string[] {
  const parts: string[] = []
  let depth = 0
  let quoted = false
  let start = 0
  for (let at = 0; at < text.length; at += 1) {
    const sign = text[at]!
    if (quoted && sign === '\\') at += 1
    else if (sign === '"') quoted = !quoted
    else if (quoted) continue
    else if ('({['.includes(sign)) depth += 1
    else if (')}]'.includes(sign)) depth -= 1
    else if (sign === ',' && depth === 0) {
      parts.push(text.slice(start, at))
      start = at + 1
    }
    if (depth > MAX_DEPTH) throw unreadable('a list of so many levels', text.slice(0, 100))
  }
  if (quoted || depth !== 0) throw unreadable('a list with an open quote or bracket', text)
  return text ? [...parts, text.slice(start)] : []
}

export const unquote = (text: string) => (/^".*"$/s.test(text) ? text.slice(1, -1).replace(/\\(.)/gs, '$1') : text)

function fieldOf(text: string): Field {
  const [column = '', ...steps] = text.split(/(->>?)/)
  const path = steps.filter((_, index) => index % 2 === 1)
  return { column: unquote(column), path: path.map((key) => unquote(key)), asText: steps.at(-2) === '->>' }
}

const embedForm = /^(\.\.\.)?(?:([^:(]+):)?([^!(:]+)((?:![^!(]+)*)\((.*)\)$/s

function levelOf(select: string): Level {
  const level: Level = { fields: [], embeds: [], conditions: [], order: [] }
  for (const part of split(select)) {
    const embed = embedForm.exec(part)
    if (embed) {
      const [, dots, alias, target = '', marks = '', inner = ''] = embed
      const hints = marks.split('!').slice(1)
      level.embeds.push({
        key: alias ?? target,
        target,
        hints: hints.filter((hint) => hint !== 'inner' && hint !== 'left'),
        inner: hints.includes('inner'),
        spread: Boolean(dots),
        level: levelOf(inner),
      })
      continue
    }
    const [, alias, name] = /^(?:([^:]+):)?([^:]+)$/.exec(part) ?? []
    if (!name) throw unreadable('a selected column', part)
    level.fields.push({ alias: alias && unquote(alias), field: fieldOf(name) })
  }
  return level
}

function comparison(field: string, text: string, clean: (value: string) => string): Condition {
  const [, not, operator, value] = /^(not\.)?([a-z]+)\.(.*)$/s.exec(text) ?? []
  if (!operator || value === undefined) throw unreadable(`the filter on "${field}"`, text)
  return { field: fieldOf(field), not: Boolean(not), operator, value: clean(value) }
}

function group(name: string, text: string): Condition {
  if (!/^\(.*\)$/s.test(text)) throw unreadable(`the group "${name}"`, text)
  const conditions = split(text.slice(1, -1)).map((part) => {
    const [, inner, list] = /^((?:not\.)?(?:and|or))(\(.*\))$/s.exec(part) ?? []
    if (inner && list) return group(inner, list)
    const [, field, rest] = /^((?:"[^"]*"|[^."])+)\.(.*)$/s.exec(part) ?? []
    if (!field || !rest) throw unreadable('a filter', part)
    return comparison(field, rest, unquote)
  })
  if (conditions.length === 0) throw unreadable(`the group "${name}"`, text)
  return { every: name.endsWith('and'), not: name.startsWith('not.'), conditions }
}

function orderOf(text: string): Order[] {
  return split(text).map((part) => {
    // Optional groups keep the time linear; a repeated group would make it quadratic.
    const [, name = '', marks = ''] = /^(.*?)((?:\.(?:asc|desc))?(?:\.nulls(?:first|last))?)$/s.exec(part) ?? []
    const [, embed, inner] = /^([^(]+)\((.+)\)$/.exec(name) ?? []
    return {
      field: fieldOf(inner ?? name),
      embed,
      descending: marks.includes('.desc'),
      nulls: marks.includes('.nullsfirst') ? 'first' : marks.includes('.nullslast') ? 'last' : undefined,
    }
  })
}

function wholeNumber(name: string, text: string): number {
  if (!/^\d{1,15}$/.test(text)) throw unreadable(name, text)
  return Number(text)
}

const notFilters = new Set(['select', 'columns', 'on_conflict'])

/** Parses the parameters of a request. A prefix names an embed: `vote_item.order`. */
export function readQuery(parameters: URLSearchParams): Level {
  const root = levelOf(parameters.get('select') || '*')
  for (const [full, value] of parameters) {
    if (notFilters.has(full)) continue
    let level = root
    let name = full
    for (;;) {
      const inner = level.embeds.find(({ key, target }) => name.startsWith(`${key}.`) || name.startsWith(`${target}.`))
      if (!inner) break
      name = name.slice((name.startsWith(`${inner.key}.`) ? inner.key : inner.target).length + 1)
      level = inner.level
    }
    if (name === 'order') level.order = orderOf(value)
    else if (name === 'limit' || name === 'offset') level[name] = wholeNumber(full, value)
    else if (/^(not\.)?(and|or)$/.test(name)) level.conditions.push(group(name, value))
    else level.conditions.push(comparison(name, value, String))
  }
  return root
}
