/** No answer came: the server may have counted the vote or not. */
export class VoteInDoubt extends Error {
  override readonly name = 'VoteInDoubt'

  constructor(
    /** Another try for the same candidate and amount is not paid again. */
    readonly isFreeToRepeat: boolean,
    cause?: unknown,
  ) {
    super('It is not known yet whether the vote counted', { cause })
  }
}
