import type { Database } from '../database'

/** A row of `auth.users`. */
export interface AuthUser {
  readonly id: string
  readonly email: string | null
  readonly provider: string
  readonly raw_app_meta_data: Record<string, unknown>
  readonly raw_user_meta_data: Record<string, unknown>
  readonly created_at: string
  readonly updated_at: string
  readonly last_sign_in_at: string | null
}

/** Converts a user to the format of the client library. */
export const toUserJson = (user: AuthUser) => ({
  id: user.id,
  aud: 'authenticated',
  role: 'authenticated',
  email: user.email ?? '',
  created_at: user.created_at,
  updated_at: user.updated_at,
  last_sign_in_at: user.last_sign_in_at,
  app_metadata: { ...user.raw_app_meta_data, provider: user.provider, providers: [user.provider] },
  user_metadata: user.raw_user_meta_data,
})

export async function findByPassword(database: Database, email: unknown, password: unknown) {
  const text = 'select * from auth.users where email = lower($1) and encrypted_password = auth.password_hash($2)'
  const [user] = await database.rows<AuthUser>(text, [String(email), String(password)])
  return user
}

interface IdToken {
  readonly provider: string
  readonly sub: string
  readonly email?: string
  readonly name?: string
}

/** Parses the id tokens of the sign-in simulators: `local.<base64url of JSON>`, without a signature. */
function parseIdToken(text: unknown): IdToken | undefined {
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
 * Finds the user of an id token by provider or email, or creates one. Withdrawn users whose 30 days are over are not
 * found, so they get a new account.
 */
export async function findByIdToken(
  database: Database,
  provider: unknown,
  text: unknown,
): Promise<AuthUser | undefined> {
  const token = parseIdToken(text)
  if (!token || token.provider !== provider) return undefined
  const { sub, email = null, name } = token
  await database.rows('update auth.users set email = null, provider_id = null where forgotten_at <= now()')
  const find = async () => {
    const select = `select * from auth.users where (provider = $1 and provider_id = $2) or email = lower($3)
      order by (provider = $1 and provider_id = $2) is true desc limit 1`
    return (await database.rows<AuthUser>(select, [provider, sub, email]))[0]
  }
  const existing = await find()
  if (existing) return existing
  const insert = `insert into auth.users (provider, provider_id, email, raw_user_meta_data)
    values ($1, $2, lower($3), $4) on conflict do nothing`
  await database.rows(insert, [provider, sub, email, { name, email }])
  return find()
}
