/** The response was lost: the vote may have counted. */
export class UnknownVoteOutcome extends Error {
  override readonly name = 'UnknownVoteOutcome'

  constructor(
    cause: unknown,
    /** In microseconds, until the user can vote again. 0 if a repeat is not charged twice. */
    readonly wait = 0,
  ) {
    super('The outcome of the vote is unknown', { cause })
  }
}

/** An earlier vote of the user could not be looked up, so the new one was not sent. */
export class EarlierVoteUnchecked extends UnknownVoteOutcome {}
