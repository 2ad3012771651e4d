/*
 * Parses the query parameters of a request into a tree of Levels, one for the table and one for
 * each embed, without checking that tables or columns exist. parseQuery reads `select` first,
 * because the embeds found there decide to which level the other parameters belong. Selections,
 * groups and orders all rely on `split` to find the commas that separate their items. Text that
 * does not fit the patterns ends in a 400 error.
 */
import { restError } from './rest-error'

/** A column, or a path inside a JSON column: `name->>ko`. */
export interface Field {
  readonly column: string
  readonly path: readonly string[]
  /** Whether the last operator is `->>`. */
  readonly asText: boolean
}

export interface Comparison {
  readonly field: Field
  readonly not: boolean
  readonly operator: string
  readonly value: string
}

/**
 * The property `conditions` tells a group from a comparison. `every` means "and"; otherwise the
 * group is an "or".
 */
export type Condition =
  | Comparison
  | { readonly every: boolean; readonly not: boolean; readonly conditions: readonly Condition[] }

export interface Order {
  readonly field: Field
  /** Set to sort by a field of an embedded row. */
  readonly embed: string | undefined
  readonly descending: boolean
  readonly nulls: 'first' | 'last' | undefined
}

/** What a request selects from one table, with filters, order and limit. Every embed has its own level. */
export interface Level {
  readonly fields: Array<{ readonly alias: string | undefined; readonly field: Field }>
  readonly embeds: Embed[]
  readonly conditions: Condition[]
  order: Order[]
  limit?: number
  offset?: number
}

export interface Embed {
  /**
   * The alias if the request gives one, otherwise the target.
   */
  readonly key: string
  readonly target: string
  readonly hints: readonly string[]
  readonly inner: boolean
  readonly spread: boolean
  readonly level: Level
}

const parseError = (what: string, text: string) => restError(400, 'PGRST100', `Cannot parse ${what}: "${text}"`)

/** Every level of nested lists is split again, so the time grows with the depth. */
const MAX_DEPTH = 20

/** Splits at commas, except within quotes, parentheses, brackets and braces. */
export function split(text: string): string[] {
  const parts: string[] = []
  let depth = 0
  let quoted = false
  let start = 0
  for (let at = 0; at < text.length; at += 1) {
    const character = text[at]!
    // Within quotes a backslash skips the next character, so `\"` does not end them.
    if (quoted && character === '\\') at += 1
    else if (character === '"') quoted = !quoted
    else if (quoted) continue
    else if ('({['.includes(character)) depth += 1
    else if (')}]'.includes(character)) depth -= 1
    else if (character === ',' && depth === 0) {
      parts.push(text.slice(start, at))
      start = at + 1
    }
    if (depth > MAX_DEPTH) throw parseError('a list of so many levels', text.slice(0, 100))
  }
  if (quoted || depth !== 0) throw parseError('a list with an open quote or bracket', text)
  // Empty text is an empty list, but `a,` gives `a` and an empty item, which callers have to deal
  // with.
  return text ? [...parts, text.slice(start)] : []
}

/**
 * `"a\"b"` becomes `a"b`. Text without surrounding quotes keeps its backslashes.
 */
export const unquote = (text: string) => (/^".*"$/s.test(text) ? text.slice(1, -1).replace(/\\(.)/gs, '$1') : text)

function parseField(text: string): Field {
  // The capturing group keeps the arrows: `a->b->>c` leaves `->`, `b`, `->>`, `c` in `steps`. So
  // the keys have odd indexes, and the last arrow is second from the end.
  const [column = '', ...steps] = text.split(/(->>?)/)
  const path = steps.filter((_, index) => index % 2 === 1)
  return { column: unquote(column), path: path.map((key) => unquote(key)), asText: steps.at(-2) === '->>' }
}

/**
 * `...author:users!fk!inner(id,name)` yields the dots, alias `author`, target `users`, modifiers
 * `!fk!inner` and the inner selection `id,name`.
 */
const embedPattern = /^(\.\.\.)?(?:([^:(]+):)?([^!(:]+)((?:![^!(]+)*)\((.*)\)$/s

function parseSelect(select: string): Level {
  const level: Level = { fields: [], embeds: [], conditions: [], order: [] }
  for (const part of split(select)) {
    const embed = embedPattern.exec(part)
    if (embed) {
      const [, dots, alias, target = '', modifiers = '', inner = ''] = embed
      // The modifiers start with `!`, so the first piece is empty and dropped.
      const hints = modifiers.split('!').slice(1)
      level.embeds.push({
        key: alias ?? target,
        target,
        hints: hints.filter((hint) => hint !== 'inner' && hint !== 'left'),
        inner: hints.includes('inner'),
        spread: Boolean(dots),
        level: parseSelect(inner),
      })
      continue
    }
    // `label:name` selects `name` as `label`. An empty part, as in `id,`, and a part with two
    // colons do not match.
    const [, alias, name] = /^(?:([^:]+):)?([^:]+)$/.exec(part) ?? []
    if (!name) throw parseError('a selected column', part)
    level.fields.push({ alias: alias && unquote(alias), field: parseField(name) })
  }
  return level
}

function parseComparison(field: string, text: string, clean: (value: string) => string): Condition {
  // The value is all that follows the operator's dot: `eq.1.5` compares with `1.5`. It may be
  // empty, hence the check for undefined. Whether the operator exists is decided in comparisonSql.
  const [, not, operator, value] = /^(not\.)?([a-z]+)\.(.*)$/s.exec(text) ?? []
  if (!operator || value === undefined) throw parseError(`the filter on "${field}"`, text)
  return { field: parseField(field), not: Boolean(not), operator, value: clean(value) }
}

function parseGroup(name: string, text: string): Condition {
  if (!/^\(.*\)$/s.test(text)) throw parseError(`the group "${name}"`, text)
  const conditions = split(text.slice(1, -1)).map((part) => {
    // Nested groups are tried first, as they have no dot between name and list.
    const [, inner, list] = /^((?:not\.)?(?:and|or))(\(.*\))$/s.exec(part) ?? []
    if (inner && list) return parseGroup(inner, list)
    // The field ends at the first dot outside quotes: `"a.b".eq.1` splits into `"a.b"` and `eq.1`.
    const [, field, rest] = /^((?:"[^"]*"|[^."])+)\.(.*)$/s.exec(part) ?? []
    if (!field || !rest) throw parseError('a filter', part)
    return parseComparison(field, rest, unquote)
  })
  if (conditions.length === 0) throw parseError(`the group "${name}"`, text)
  return { every: name.endsWith('and'), not: name.startsWith('not.'), conditions }
}

function parseOrder(text: string): Order[] {
  return split(text).map((part) => {
    // Optional groups keep the time linear; a repeated group would make it quadratic.
    const [, name = '', modifiers = ''] = /^(.*?)((?:\.(?:asc|desc))?(?:\.nulls(?:first|last))?)$/s.exec(part) ?? []
    // `author(name).desc` sorts by `name` of the embed `author`; without parentheses, the whole
    // name is a field of the level itself.
    const [, embed, inner] = /^([^(]+)\((.+)\)$/.exec(name) ?? []
    return {
      field: parseField(inner ?? name),
      embed,
      descending: modifiers.includes('.desc'),
      nulls: modifiers.includes('.nullsfirst') ? 'first' : modifiers.includes('.nullslast') ? 'last' : undefined,
    }
  })
}

function parseInteger(name: string, text: string): number {
  // Fifteen digits stay below Number.MAX_SAFE_INTEGER, so the conversion is exact. Signs and empty
  // text are rejected.
  if (!/^\d{1,15}$/.test(text)) throw parseError(name, text)
  return Number(text)
}

/**
 * Without this set, `on_conflict` would be parsed as a filter on a column of that name.
 */
const notFilters = new Set(['select', 'columns', 'on_conflict'])

/** Parses the parameters of a request. A prefix names an embed: `vote_item.order`. */
export function parseQuery(parameters: URLSearchParams): Level {
  // `||` makes an empty `select` mean `*` too.
  const root = parseSelect(parameters.get('select') || '*')
  for (const [full, value] of parameters) {
    if (notFilters.has(full)) continue
    let level = root
    let name = full
    // Each pass strips one prefix and goes one level down: `vote_item.order` becomes `order` in
    // the level of `vote_item`. The dot is part of the test, so `vote_items.id` does not match
    // `vote_item`.
    for (;;) {
      const inner = level.embeds.find(({ key, target }) => name.startsWith(`${key}.`) || name.startsWith(`${target}.`))
      if (!inner) break
      name = name.slice((name.startsWith(`${inner.key}.`) ? inner.key : inner.target).length + 1)
      level = inner.level
    }
    // A repeated order, limit or offset replaces the earlier one, while filters add up. `String`
    // leaves a filter's value unchanged, since only values within a group are unquoted here.
    if (name === 'order') level.order = parseOrder(value)
    else if (name === 'limit' || name === 'offset') level[name] = parseInteger(full, value)
    else if (/^(not\.)?(and|or)$/.test(name)) level.conditions.push(parseGroup(name, value))
    else level.conditions.push(parseComparison(name, value, String))
  }
  return root
}
