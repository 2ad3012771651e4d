import type { Database } from '../database'

export interface Person {
  readonly id: string
  readonly email: string | null
  readonly provider: string
  readonly raw_app_meta_data: Record<string, unknown>
  readonly raw_user_meta_data: Record<string, unknown>
  readonly created_at: string
  readonly updated_at: string
  readonly last_sign_in_at: string | null
}

/** The person as the client library knows them. */
export const userOf = (person: Person) => ({
  id: person.id,
  aud: 'authenticated',
  role: 'authenticated',
  email: person.email ?? '',
  created_at: person.created_at,
  updated_at: person.updated_at,
  last_sign_in_at: person.last_sign_in_at,
  app_metadata: { ...person.raw_app_meta_data, provider: person.provider, providers: [person.provider] },
  user_metadata: person.raw_user_meta_data,
})

export async function findByPassword(database: Database, email: unknown, password: unknown) {
  const text = 'select * from auth.users where email = lower($1) and encrypted_password = auth.password_hash($2)'
  const [person] = await database.rows<Person>(text, [String(email), String(password)])
  return person
}

interface IdToken {
  readonly provider: string
  readonly sub: string
  readonly email?: string
  readonly name?: string
}

/** The simulators of the providers write `local.<base64url of JSON>`; nobody has to sign it on one machine. */
function readIdToken(text: unknown): IdToken | undefined {
  const [, encoded] = /^local\.([\w-]+)$/.exec(String(text)) ?? []
  if (!encoded) return undefined
  try {
    const token = JSON.parse(Buffer.from(encoded, 'base64url').toString()) as IdToken
    return token.provider && token.sub ? token : undefined
  } catch {
    return undefined
  }
}

/**
 * Who an id token speaks of. Someone unknown becomes a person here; a known address is the same person, unless they are
 * to be forgotten by now.
 */
export async function findByIdToken(database: Database, provider: unknown, text: unknown): Promise<Person | undefined> {
  const token = readIdToken(text)
  if (!token || token.provider !== provider) return undefined
  const { sub, email = null, name } = token
  await database.rows('update auth.users set email = null, provider_id = null where forgotten_at <= now()')
  const find = async () => {
    const found = `select * from auth.users where (provider = $1 and provider_id = $2) or email = lower($3)
      order by (provider = $1 and provider_id = $2) is true desc limit 1`
    return (await database.rows<Person>(found, [provider, sub, email]))[0]
  }
  const known = await find()
  if (known) return known
  const make = `insert into auth.users (provider, provider_id, email, raw_user_meta_data)
    values ($1, $2, lower($3), $4) on conflict do nothing`
  await database.rows(make, [provider, sub, email, { name, email }])
  return find()
}
