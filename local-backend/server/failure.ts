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
