/** By what votes are told apart. */
export type VoteStatus = 'active' | 'upcoming' | 'end' | 'activeAndUpcoming' | 'debug'
export type VotePortal = 'vote' | 'pic'
export type VoteCardStatus = 'upcoming' | 'ongoing' | 'ended'
