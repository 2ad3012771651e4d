/*
 * Carries a browser sign-in from the choice of a user to the exchange of a code. Each link on the
 * page repeats the current query with `as` added; `agree` stores that choice with the
 * application's challenge, and `findByCode` trades the resulting code for the user. Nothing is
 * kept in memory between these steps: they are tied together only by the query parameters and a
 * row of `auth.flow_state`.
 */
import { createHash } from 'node:crypto'

import { html } from 'hono/html'

import type { Database } from '../database'
import type { Person } from './users'

/** Stands for the page of a provider: who are you? */
export async function providerPage(database: Database, address: URL) {
  const people = await database.rows<Person>('select * from auth.users where email is not null order by created_at')
  const linkOf = ({ id }: Person) => {
    const link = new URL(address)
    // The rest of the query must survive in the link, because `agree` reads `provider`,
    // `code_challenge` and `redirect_to` from it.
    link.searchParams.set('as', id)
    return link.search
  }
  return html`<!doctype html>
    <meta name="viewport" content="width=device-width" />
    <title>Sign in</title>
    <h1>Who are you?</h1>
    ${people.map((person) => html`<p><a href="${linkOf(person)}">${person.email}</a></p>`)}`
}

/** Where the browser goes once somebody has agreed. */
export async function agree(database: Database, { searchParams }: URL): Promise<string> {
  const [provider, challenge] = [searchParams.get('provider'), searchParams.get('code_challenge')]
  const write =
    'insert into auth.flow_state (user_id, provider, code_challenge) values ($1, $2, $3) returning auth_code'
  const [flow] = await database.rows<{ auth_code: string }>(write, [searchParams.get('as'), provider, challenge])
  return `${searchParams.get('redirect_to')}?code=${flow!.auth_code}`
}

/** Who has agreed, if the one who asks began that; a code counts once. */
export async function findByCode(database: Database, code: unknown, verifier: unknown) {
  const challenge = createHash('sha256').update(String(verifier)).digest('base64url')
  // Deleting and reading in one statement lets only one of two simultaneous requests get the row.
  // A wrong verifier matches nothing, so the row stays.
  const take = `delete from auth.flow_state f using auth.users u
    where f.auth_code::text = $1 and f.code_challenge = $2 and u.id = f.user_id returning u.*, f.provider as asked_at`
  const [person] = await database.rows<Person & { asked_at: string }>(take, [String(code), challenge])
  return person
}
