/** No answer came: the server may have counted the vote or not. */
export class UnknownVoteOutcome extends Error {
  override readonly name = 'UnknownVoteOutcome'

  constructor(
    cause: unknown,
    /** Microseconds until the next vote is possible. There is no wait where another try is not paid again. */
    readonly wait = 0,
  ) {
    super('It is not known yet whether the vote counted', { cause })
  }
}
