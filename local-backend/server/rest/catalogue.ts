import type { Database } from '../database'

/** The schema `public`, from PostgreSQL's system catalogues. Only names from here may become part of an SQL text. */
export interface Catalogue {
  readonly tables: ReadonlyMap<string, Table>
  readonly foreignKeys: readonly ForeignKey[]
  readonly procedures: readonly Procedure[]
}

export interface Table {
  readonly name: string
  /** Column name to type. */
  readonly columns: Readonly<Record<string, string>>
  readonly primaryKey: readonly string[]
  /** The columns of each unique constraint, including the primary key. */
  readonly unique: ReadonlyArray<readonly string[]>
  /** The tables and columns that a view reads. Empty for a table. */
  readonly reads: ReadonlyArray<{ table: string; columns: readonly string[] }>
}

export interface ForeignKey {
  readonly name: string
  readonly from: string
  readonly columns: readonly string[]
  readonly to: string
  readonly targets: readonly string[]
}

export interface Procedure {
  readonly name: string
  readonly parameters: ReadonlyArray<{ name: string; type: string; optional: boolean }>
  readonly returns: string
  /** Set if it returns rows of a table. */
  readonly table: string | null
  readonly returnsSet: boolean
  /** Declared with `rows 1`, which marks a to-one computed relationship. */
  readonly returnsOne: boolean
}

const tablesQuery = `
  select relname as name,
    (select json_object_agg(attname, format_type(atttypid, null) order by attnum)
      from pg_attribute where attrelid = c.oid and attnum > 0 and not attisdropped) as columns,
    coalesce((select json_agg(attname) from pg_index join pg_attribute on attrelid = indrelid and attnum = any(indkey)
      where indrelid = c.oid and indisprimary), '[]') as "primaryKey",
    coalesce((select json_agg((select json_agg(attname) from pg_attribute where attrelid = indrelid and attnum = any(indkey)))
      from pg_index where indrelid = c.oid and indisunique and indpred is null and indexprs is null), '[]') as "unique",
    coalesce((select json_agg(u) from (select table_name as table, json_agg(column_name) as columns
      from information_schema.view_column_usage
      where view_schema = 'public' and table_schema = 'public' and view_name = relname group by table_name) u), '[]') as reads
  from pg_class c where relnamespace = 'public'::regnamespace and relkind in ('r', 'p', 'v', 'm')`

const foreignKeysQuery = `
  select conname as name, f.relname as "from", t.relname as "to",
    (select json_agg(attname order by n) from unnest(conkey) with ordinality k(key, n)
      join pg_attribute on attrelid = conrelid and attnum = key) as columns,
    (select json_agg(attname order by n) from unnest(confkey) with ordinality k(key, n)
      join pg_attribute on attrelid = confrelid and attnum = key) as targets
  from pg_constraint join pg_class f on f.oid = conrelid join pg_class t on t.oid = confrelid
  where contype = 'f' and connamespace = 'public'::regnamespace and t.relnamespace = 'public'::regnamespace
  order by conname`

const proceduresQuery = `
  select proname as name, format_type(prorettype, null) as returns, proretset as "returnsSet", prorows = 1 as "returnsOne",
    (select relname from pg_class where reltype = prorettype and relnamespace = 'public'::regnamespace) as table,
    coalesce((select json_agg(json_build_object('name', proargnames[i], 'type', format_type(proargtypes[i - 1], null),
      'optional', i > pronargs - pronargdefaults)) from generate_series(1, pronargs) i), '[]') as parameters
  from pg_proc where pronamespace = 'public'::regnamespace and prokind = 'f' and prorettype <> 'trigger'::regtype`

/** Adds the foreign keys of views: a view has those of the tables that it reads, in both directions. */
function withViews(tables: Table[], keys: ForeignKey[]): Catalogue['foreignKeys'] {
  const viewsOf = (table: string, columns: readonly string[]) =>
    tables.filter(({ reads, columns: own }) =>
      reads.some((read) => read.table === table && columns.every((name) => read.columns.includes(name) && name in own)),
    )
  return keys.flatMap((key) => {
    const froms = [key.from, ...viewsOf(key.from, key.columns).map(({ name }) => name)]
    const tos = [key.to, ...viewsOf(key.to, key.targets).map(({ name }) => name)]
    return froms.flatMap((from) => tos.map((to) => ({ ...key, from, to })))
  })
}

/** Returns a function that loads the catalogue, and caches it until the schema changes. */
export function catalogueOf(database: Database): () => Promise<Catalogue> {
  let cached: { version: string; catalogue: Promise<Catalogue> } | undefined
  return async () => {
    const [row] = await database.rows<{ version: string }>('select last_value as version from platform.schema_changes')
    const { version } = row!
    if (cached?.version !== version) cached = { version, catalogue: readCatalogue(database) }
    return cached.catalogue
  }
}

async function readCatalogue(database: Database): Promise<Catalogue> {
  const [found, keys, procedures] = await Promise.all([
    database.rows<Table>(tablesQuery),
    database.rows<ForeignKey>(foreignKeysQuery),
    database.rows<Procedure>(proceduresQuery),
  ])
  const byName = new Map(found.map((table) => [table.name, table]))
  const tables = found.map((table): Table => {
    // A view of one table has its primary key and unique constraints, as far as it has their columns.
    const origin = table.reads.length === 1 ? byName.get(table.reads[0]!.table) : undefined
    if (!origin) return table
    const hasAll = (columns: readonly string[]) => columns.every((name) => name in table.columns)
    const primaryKey = hasAll(origin.primaryKey) ? origin.primaryKey : []
    return { ...table, primaryKey, unique: origin.unique.filter(hasAll) }
  })
  return {
    tables: new Map(tables.map((table) => [table.name, table])),
    foreignKeys: withViews(tables, keys),
    procedures,
  }
}
