import pg from 'pg'

/** An error response, with the same status and body as that of the hosted backend. */
export class HttpError extends Error {
  override name = 'HttpError'

  constructor(
    readonly status: number,
    readonly body: Readonly<Record<string, unknown>> & { readonly message: string },
  ) {
    super(body.message)
  }
}

/** Returns the HTTP status if an SQL function has raised the error with one as its `errcode` ("PT403"). */
export const statusFromCode = (error: pg.DatabaseError): number | undefined =>
  /^PT\d{3}$/.test(error.code ?? '') ? Number(error.code!.slice(2)) : undefined

/** Converts an error that was raised with an HTTP status. */
export function httpErrorFrom(error: unknown): HttpError | undefined {
  const status = error instanceof pg.DatabaseError ? statusFromCode(error) : undefined
  if (status === undefined) return undefined
  const { message: reason, detail } = error as pg.DatabaseError
  return new HttpError(status, { reason, message: detail ?? reason })
}
