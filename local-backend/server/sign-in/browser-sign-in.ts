import { createHash } from 'node:crypto'

import { html } from 'hono/html'

import type { Database } from '../database'
import type { AuthUser } from './users'

/** Renders a fake sign-in page of a provider. It lists all users as links. */
export async function providerPage(database: Database, url: URL) {
  const users = await database.rows<AuthUser>('select * from auth.users where email is not null order by created_at')
  const linkOf = ({ id }: AuthUser) => {
    const link = new URL(url)
    link.searchParams.set('as', id)
    return link.search
  }
  return html`<!doctype html>
    <meta name="viewport" content="width=device-width" />
    <title>Sign in</title>
    <h1>Who are you?</h1>
    ${users.map((user) => html`<p><a href="${linkOf(user)}">${user.email}</a></p>`)}`
}

/** Signs in the chosen user. Returns the URL to redirect to, with a code for the application. */
export async function approveSignIn(database: Database, { searchParams }: URL): Promise<string> {
  const [provider, challenge] = [searchParams.get('provider'), searchParams.get('code_challenge')]
  const insert =
    'insert into auth.flow_state (user_id, provider, code_challenge) values ($1, $2, $3) returning auth_code'
  const [flow] = await database.rows<{ auth_code: string }>(insert, [searchParams.get('as'), provider, challenge])
  return `${searchParams.get('redirect_to')}?code=${flow!.auth_code}`
}

/**
 * Returns the user for a code, which works once, and only with the verifier of the application that requested it
 * (PKCE).
 */
export async function exchangeCode(database: Database, code: unknown, verifier: unknown) {
  const challenge = createHash('sha256').update(String(verifier)).digest('base64url')
  const consume = `delete from auth.flow_state f using auth.users u
    where f.auth_code::text = $1 and f.code_challenge = $2 and u.id = f.user_id returning u.*, f.provider as sign_in_provider`
  const [user] = await database.rows<AuthUser & { sign_in_provider: string }>(consume, [String(code), challenge])
  return user
}
