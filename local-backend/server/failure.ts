import pg from 'pg'

/** A refusal with the status and the body that the hosted backend would send. */
export class Failure extends Error {
  override name = 'Failure'

  constructor(
    readonly status: number,
    readonly body: Readonly<Record<string, unknown>> & { readonly message: string },
  ) {
    super(body.message)
  }
}

/** The status that the database gives a refusal by its code ("PT403"). */
export const statusIn = (error: pg.DatabaseError): number | undefined =>
  /^PT\d{3}$/.test(error.code ?? '') ? Number(error.code!.slice(2)) : undefined

/** Such a refusal as the caller of a function hears it: under its reason, and in words. */
export function refusalIn(error: unknown): Failure | undefined {
  const status = error instanceof pg.DatabaseError ? statusIn(error) : undefined
  if (status === undefined) return undefined
  const { message: reason, detail } = error as pg.DatabaseError
  return new Failure(status, { reason, message: detail ?? reason })
}
