import type { VoteModel } from '#/models/vote'

/** A vote of the partner award, which has rules of its own. */
export const isPartnerVote = ({ partner }: VoteModel): boolean => partner?.trim().toLowerCase() === 'orza'
